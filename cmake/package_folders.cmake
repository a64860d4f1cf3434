# Opens the folders of the package that cpack is making to every player, whatever the umask of the person who makes it.
execute_process(COMMAND find ${CPACK_TEMPORARY_DIRECTORY} -type d -exec chmod 755 {} + COMMAND_ERROR_IS_FATAL ANY)
