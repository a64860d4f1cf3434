# Every doctest case is a process of its own, with a time limit. ctest asks the executable for its cases when it starts.
configure_file(cmake/list_tests.cmake.in list_tests.cmake @ONLY)
set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${CMAKE_BINARY_DIR}/list_tests.cmake)
