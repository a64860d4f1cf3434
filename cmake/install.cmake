# `cmake --install` copies the program and `content` into one folder, since the program looks for `content` beside
# itself. It adds a link to the program among the commands, and an entry with an icon to the desktop's menu.
include(GNUInstallDirs)
set(folder lib/tallowick)

install(TARGETS tallowick DESTINATION ${folder})
# The content of an older version goes first: the game would not start on a file whose classes it no longer has.
install(CODE "file(REMOVE_RECURSE \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/${folder}/content\")")
install(DIRECTORY content DESTINATION ${folder} PATTERN content/samples EXCLUDE)
file(CREATE_LINK ../${folder}/tallowick ${CMAKE_BINARY_DIR}/tallowick.link SYMBOLIC)
install(FILES ${CMAKE_BINARY_DIR}/tallowick.link DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME tallowick)

# The entry names the program with its whole path: desktops hide an entry whose program is not in PATH, and PATH often
# lacks ~/.local/bin. The entry's own name must be the program's, by which Wayland desktops find a window's icon.
set(entry ${CMAKE_BINARY_DIR}/tallowick.desktop)
install(CODE "
  get_filename_component(program \"${CMAKE_INSTALL_BINDIR}/tallowick\" ABSOLUTE BASE_DIR \"\${CMAKE_INSTALL_PREFIX}\")
  configure_file(\"${CMAKE_SOURCE_DIR}/app/desktop/tallowick.desktop\" \"${entry}\" @ONLY)")
install(FILES ${entry} DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES app/desktop/tallowick.png DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/256x256/apps)
