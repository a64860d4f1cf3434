// All that is for sale.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class ProductManager : public ManagerSingleton<ProductManager> {
	COMPONENT(ProductManager, ManagerSingleton<ProductManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
