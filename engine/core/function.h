// Includes only std::function. <functional> also pulls in hash tables and searchers, which add 0.07 s to each
// file's compile time. The internal header below is specific to libstdc++ and needs <new> included first.
#pragma once

#include <new>

#if __has_include(<bits/std_function.h>)
#include <bits/std_function.h>
#else
#include <functional>
#endif
