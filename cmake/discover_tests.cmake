# Every doctest case is a process of its own.
include(/usr/lib/cmake/doctest/doctest.cmake)
doctest_discover_tests(tests PROPERTIES TIMEOUT 120)
