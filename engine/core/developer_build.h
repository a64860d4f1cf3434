// The developer-build flag, which turns on extra diagnostics.
#pragma once

namespace engine {

inline bool s_is_developer_build = false;
inline bool is_developer_build() { return s_is_developer_build; }
inline void set_developer_build(bool is_one) { s_is_developer_build = is_one; } // by --debug and by tests

} // namespace engine
