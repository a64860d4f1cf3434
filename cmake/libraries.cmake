# What stands beneath. Only the engine's own source files include these libraries' headers.
find_package(PkgConfig REQUIRED)
foreach(library sdl2 SDL2_ttf freetype2 libpng openal pugixml libcurl libcrypto icu-uc icu-i18n)
  pkg_check_modules(${library} REQUIRED IMPORTED_TARGET ${library})
  target_link_libraries(common INTERFACE PkgConfig::${library})
endforeach()
find_package(nlohmann_json REQUIRED) # header-only; for the stand-ins in platform/
target_link_libraries(common INTERFACE nlohmann_json::nlohmann_json)
find_package(Threads REQUIRED)
target_link_libraries(common INTERFACE Threads::Threads)
