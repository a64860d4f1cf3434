# `cpack` reads here how to make a Debian package of what `cmake --install` installs. The package is for the release of
# Debian on which it is made: others have other versions of the libraries.
set(CPACK_INSTALL_PREFIX /usr)
set(CPACK_SET_DESTDIR ON) # Otherwise the link and the menu's entry would name the folder in which cpack works.
set(CPACK_STRIP_FILES ON)
set(CPACK_PRE_BUILD_SCRIPTS ${CMAKE_CURRENT_LIST_DIR}/package_folders.cmake)

# Each release raises release_number, so apt takes its package for an update.
file(READ ${CMAKE_CURRENT_LIST_DIR}/../content/data/AppInfo.xml info)
if(NOT info MATCHES " version_string=\"([0-9.]+)\" release_number=\"([0-9]+)\"")
  message(FATAL_ERROR "content/data/AppInfo.xml has no version_string with a release_number behind it.")
endif()
set(CPACK_PACKAGE_VERSION ${CMAKE_MATCH_1}.${CMAKE_MATCH_2})

set(CPACK_PACKAGE_CONTACT "Tallowick <support@tallowick.example>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "merge candies, hatch eggs and raise animals")
set(CPACK_PACKAGE_DESCRIPTION "Feed the animals that hatch from eggs, and watch them earn while you are away.")
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)

# dpkg-shlibdeps finds the libraries to which the program links.
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
file(STRINGS ${CMAKE_CURRENT_LIST_DIR}/packages.txt packages REGEX "^(fonts-|libdecor-|tzdata)")
list(TRANSFORM packages REPLACE " .*" "")
list(JOIN packages ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
