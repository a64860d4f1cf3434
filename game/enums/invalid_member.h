// The member Invalid of an enumeration that the including header only declares.
#pragma once

#include <cstdint>

namespace game {

template<class E> constexpr E INVALID_MEMBER = E(-1);

} // namespace game
