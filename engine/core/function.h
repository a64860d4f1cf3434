// std::function alone. <functional> brings hash tables and searching along, which cost every file 0.07 s to
// compile.
#pragma once

#include <bits/std_function.h>
