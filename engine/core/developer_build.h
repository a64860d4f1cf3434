// Whether this runs for developers: it then says more about what goes wrong.
#pragma once

namespace engine {

inline bool s_is_developer_build = false;
inline bool is_developer_build() { return s_is_developer_build; }
inline void set_developer_build(bool is_one) { s_is_developer_build = is_one; } // by --debug and by tests

} // namespace engine
