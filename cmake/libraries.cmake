find_package(PkgConfig REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf SDL2_mixer)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(PUGIXML REQUIRED IMPORTED_TARGET pugixml)
pkg_check_modules(ARCHIVES REQUIRED IMPORTED_TARGET zlib libzip)
pkg_check_modules(THEORA REQUIRED IMPORTED_TARGET theoradec ogg)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)

target_link_libraries(engine
  PUBLIC fmt::fmt
  PRIVATE PkgConfig::SDL PkgConfig::GLES PkgConfig::PUGIXML OpenSSL::SSL OpenSSL::Crypto Threads::Threads)
target_link_libraries(framework PRIVATE PkgConfig::ARCHIVES OpenSSL::Crypto Threads::Threads)
target_link_libraries(reserve PRIVATE OpenSSL::Crypto PkgConfig::THEORA)
target_link_libraries(server PUBLIC fmt::fmt
  PRIVATE PkgConfig::SQLITE PkgConfig::ARCHIVES OpenSSL::SSL OpenSSL::Crypto Threads::Threads)
