# ctest asks the executable for its cases whenever it starts, so the list is never old.
configure_file(cmake/list_tests.cmake.in list_tests.cmake @ONLY)
set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${CMAKE_BINARY_DIR}/list_tests.cmake)
