# `cmake --install` copies the program and `content` into one folder, since the program looks for `content` beside
# itself. It adds a link to the program among the commands, and an entry with an icon to the desktop's menu.
include(GNUInstallDirs)
set(folder lib/tallowick)

install(TARGETS tallowick DESTINATION ${folder})
# The content of an older version goes first: the game would not start on a file whose classes it no longer has.
install(CODE "file(REMOVE_RECURSE \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/${folder}/content\")")
install(DIRECTORY content DESTINATION ${folder} PATTERN content/samples EXCLUDE)

# The command is a link to the program, and the menu's entry starts the program. Both name it with its whole path:
# ~/.local/bin can be a link to another folder, where a relative path leads nowhere, and desktops hide an entry whose
# program is neither in PATH nor given with its path. The entry's own name must be the program's, by which Wayland
# desktops find a window's icon. The link is made in its place, since the build folder may not allow links: the shared
# folders of virtual machines do not.
set(entry ${CMAKE_BINARY_DIR}/tallowick.desktop)
install(CODE "
  get_filename_component(program \"\${CMAKE_INSTALL_PREFIX}/${folder}/tallowick\" ABSOLUTE)
  get_filename_component(commands \"${CMAKE_INSTALL_BINDIR}\" ABSOLUTE BASE_DIR \"\${CMAKE_INSTALL_PREFIX}\")
  set(commands \"\$ENV{DESTDIR}\${commands}\")
  file(MAKE_DIRECTORY \"\${commands}\")
  file(CREATE_LINK \"\${program}\" \"\${commands}/tallowick\" SYMBOLIC)
  configure_file(\"${CMAKE_SOURCE_DIR}/app/desktop/tallowick.desktop\" \"${entry}\" @ONLY)")
install(FILES ${entry} DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES app/desktop/tallowick.png DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/256x256/apps)
install(FILES THIRD_PARTY.md DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/tallowick RENAME copyright)

# `cpack` in the build folder makes a Debian package of the same.
set(CPACK_GENERATOR DEB)
set(CPACK_PROJECT_CONFIG_FILE ${CMAKE_SOURCE_DIR}/cmake/package.cmake)
include(CPack)
