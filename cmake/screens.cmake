# A C++ class of every designed item that code works with, included as "screens/<package>.h".
add_tool(items art PkgConfig::PUGIXML fmt::fmt)
target_include_directories(items PRIVATE ${CMAKE_BINARY_DIR}/include/engine)
foreach(source base/global base/log files/assets_folder ui/design_reader ui/look ui/property)
  target_sources(items PRIVATE ${CMAKE_SOURCE_DIR}/engine/${source}.cpp)
endforeach()

set(CLASSES ${CMAKE_BINARY_DIR}/generated/screens)
find_files(DESIGNS ${CMAKE_SOURCE_DIR}/assets/screens/*.xml)
set(class_files ${CLASSES}/all.h ${CLASSES}/all.cpp)
foreach(design ${DESIGNS})
  if(design MATCHES "/assets/screens/([^/]+)/")
    list(APPEND class_files ${CLASSES}/${CMAKE_MATCH_1}.h ${CLASSES}/${CMAKE_MATCH_1}.cpp)
  endif()
endforeach()
list(REMOVE_DUPLICATES class_files)
keep_only(${CLASSES} ${class_files})
# Designs are checked first and alone: of a command that fails, the build prints the names of all files it makes.
set(make_classes ${CMAKE_COMMAND} -E env VELOMIR_ASSETS=assets $<TARGET_FILE:items> assets/screens)
add_custom_command(OUTPUT ${CLASSES}.checked DEPENDS items ${DESIGNS} ${PICTURE_NAMES}
  COMMAND ${make_classes}
  COMMAND ${CMAKE_COMMAND} -E touch ${CLASSES}.checked
  COMMENT "Checking the designs of screens"
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_custom_command(OUTPUT ${class_files} DEPENDS items ${CLASSES}.checked
  COMMAND ${make_classes} ${CLASSES}
  COMMENT "Making the classes of screens"
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

add_library(screen_classes STATIC ${class_files})
compile_by_area(screen_classes)
target_include_directories(screen_classes PUBLIC ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(screen_classes PUBLIC engine)
target_link_libraries(app PUBLIC screen_classes)

add_tool(gallery screen_classes PkgConfig::SDL)
add_dependencies(gallery fonts pictures screens)
