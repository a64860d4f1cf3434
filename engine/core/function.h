// std::function alone. <functional> brings hash tables and searching along, which cost every file 0.07 s to
// compile. The header below belongs to one standard library and leaves <new> to whoever includes it.
#pragma once

#include <new>

#if __has_include(<bits/std_function.h>)
#include <bits/std_function.h>
#else
#include <functional>
#endif
