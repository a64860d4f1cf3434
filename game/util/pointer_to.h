// Lists hold what they hold by value, or behind pointers and references; helpers see both alike.
#pragma once

#include <type_traits>

namespace game {

// The item as an I; none when it points at nothing.
template<class I, class Item> I* pointer_to(Item& item)
{
	if constexpr (std::is_convertible_v<Item*, I*>)
		return &item;
	else if constexpr (requires { item.get(); })
		return item.get();
	else
		return item;
}

} // namespace game
