# Turns what designers edit (assets/) into what the game loads (<build>/assets).
set(ASSETS ${CMAKE_BINARY_DIR}/assets)

# Everything that has to be there before the game starts. Other kinds of assets add themselves with
# add_dependencies(assets …).
add_custom_target(assets ALL)

# Copies files as they are into a folder of the assets, whenever they change.
function(copy_assets name folder)
  set(copies)
  foreach(file ${ARGN})
    get_filename_component(base ${file} NAME)
    set(copy ${ASSETS}/${folder}/${base})
    add_custom_command(OUTPUT ${copy} DEPENDS ${file}
      COMMAND ${CMAKE_COMMAND} -E copy ${file} ${copy})
    list(APPEND copies ${copy})
  endforeach()
  add_custom_target(${name} DEPENDS ${copies})
  add_dependencies(assets ${name})
endfunction()

set(FONTS /usr/share/fonts/truetype)
copy_assets(fonts fonts
  ${FONTS}/lato/Lato-Bold.ttf ${FONTS}/lato/Lato-Black.ttf ${FONTS}/quicksand/Quicksand-Bold.ttf
  # For names in other scripts.
  ${FONTS}/dejavu/DejaVuSans-Bold.ttf ${FONTS}/ancient-scripts/Symbola_hint.ttf
  /usr/share/fonts-droid-fallback/truetype/DroidSansFallback.ttf)

# What client and server are told apart from the tables.
copy_assets(settings . ${CMAKE_SOURCE_DIR}/assets/settings.json ${CMAKE_SOURCE_DIR}/assets/operation.json
  ${CMAKE_SOURCE_DIR}/assets/app_info.json)

# Copies a folder of assets with all that is in it.
function(copy_folder name)
  find_files(${name}_files ${CMAKE_SOURCE_DIR}/assets/${name}/*)
  add_custom_command(OUTPUT ${ASSETS}/${name}.stamp DEPENDS ${${name}_files}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${ASSETS}/${name}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/assets/${name} ${ASSETS}/${name}
    COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS}/${name}.stamp)
  add_custom_target(${name} DEPENDS ${ASSETS}/${name}.stamp)
  add_dependencies(assets ${name})
endfunction()

copy_folder(screens)
copy_folder(skeletons)

# Pictures: 720 pixels of the design across, at the scales of 720 and 1080 wide displays.
find_package(nlohmann_json REQUIRED)
add_tool(pack PkgConfig::SDL PkgConfig::PUGIXML fmt::fmt nlohmann_json::nlohmann_json Threads::Threads)
find_files(ART ${CMAKE_SOURCE_DIR}/assets/art/*)
# Tables and screens name pictures: their tools know which there are.
set(PICTURE_NAMES ${CMAKE_BINARY_DIR}/lists/ART ${CMAKE_SOURCE_DIR}/assets/art/pages.txt)
add_library(art STATIC tools/pack/drawing.cpp tools/pack/pages.cpp)
target_include_directories(art PUBLIC ${CMAKE_SOURCE_DIR}/tools)
target_link_libraries(art PUBLIC PkgConfig::PUGIXML fmt::fmt)
add_custom_command(OUTPUT ${ASSETS}/pictures.stamp DEPENDS pack ${ART}
  COMMAND pack assets/art ${CMAKE_BINARY_DIR}/drawn ${ASSETS}/pictures 1 1.5
  COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS}/pictures.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_custom_target(pictures DEPENDS ${ASSETS}/pictures.stamp)
add_dependencies(assets pictures)

# The configuration tables, checked and enciphered.
add_tool(tables app server art fmt::fmt nlohmann_json::nlohmann_json)
find_files(SHEETS ${CMAKE_SOURCE_DIR}/assets/tables/*.csv)
# Each change of the game links the tool anew, but mostly to the same program, which has nothing new to say.
set(TABLES_TOOL ${CMAKE_BINARY_DIR}/lists/tables)
add_custom_command(OUTPUT ${TABLES_TOOL} DEPENDS tables
  COMMAND ${CMAKE_COMMAND} -E copy_if_different $<TARGET_FILE:tables> ${TABLES_TOOL})
add_custom_command(OUTPUT ${ASSETS}/tables.json
  DEPENDS ${TABLES_TOOL} ${SHEETS} ${PICTURE_NAMES} ${CMAKE_SOURCE_DIR}/assets/settings.json
          ${CMAKE_SOURCE_DIR}/assets/operation.json
  COMMAND ${TABLES_TOOL} assets/tables assets/settings.json ${ASSETS}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_custom_target(table_document DEPENDS ${ASSETS}/tables.json)
add_dependencies(assets table_document)

# Sounds and music, played from their notes.
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
add_tool(sound fmt::fmt PkgConfig::VORBIS)
target_compile_options(sound PRIVATE -O2)
file(GLOB NOTES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/sound/*.txt)
foreach(notes ${NOTES})
  get_filename_component(name ${notes} NAME_WE)
  add_custom_command(OUTPUT ${ASSETS}/Audio/${name}.ogg DEPENDS sound ${notes}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${ASSETS}/Audio
    COMMAND sound ${notes} ${ASSETS}/Audio/${name}.ogg)
  list(APPEND SOUNDS ${ASSETS}/Audio/${name}.ogg)
endforeach()
keep_only(${ASSETS}/Audio ${SOUNDS})
add_custom_target(sounds DEPENDS ${SOUNDS})
add_dependencies(assets sounds)
