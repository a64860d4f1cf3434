// Lets list helpers treat items held by value, by pointer and by Ref alike.
#pragma once

#include <type_traits>

namespace game {

// Returns the item as an I*; null if the item is a null pointer or reference.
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
