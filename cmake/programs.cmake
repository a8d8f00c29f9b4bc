# Every folder below tools/ with a main.cpp becomes a program of that name.
function(add_tool name)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/${name}/*.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()

add_executable(velomir-server server/main.cpp)
target_link_libraries(velomir-server PRIVATE server)

add_tool(solver app)
add_executable(velomir app/main.cpp)
target_link_libraries(velomir PRIVATE app)
add_dependencies(velomir assets)

# The card table beside the picture that it was designed after. It lays the cards as the tests do.
add_tool(demo app PkgConfig::SDL)
target_sources(demo PRIVATE ${CMAKE_SOURCE_DIR}/tests/app/game/table/table_player.cpp)
target_include_directories(demo PRIVATE ${CMAKE_SOURCE_DIR}/tests)
