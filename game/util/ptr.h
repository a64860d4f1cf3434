// The short name of the pointer that holds records: candies, eggs, animals, rewards.
#pragma once

#include <memory>

namespace game {

template<class T> using Ptr = std::shared_ptr<T>;

} // namespace game
