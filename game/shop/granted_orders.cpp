#include "game/shop/granted_orders.h"

#include "framework/iap/iap_manager.h"
#include "game/app/main.h"
#include "game/save/save_system.h"
#include "game/save/save_writer.h"

#include <utility>

namespace game {

static std::string key_of(const std::string& order_id) { return "IAPManager::GrantedOrder::" + order_id; }

static bool is_granted(const std::string& order_id) { return SaveSystem::get_bool(key_of(order_id)); }

static void add_granted(const std::string& order_id, std::function<void()> on_saved)
{
	SaveSystem::set_bool(key_of(order_id), true);
	SaveWriter::current().call_when_next_is_written(std::move(on_saved));
	Main::accelerate_auto_save();
}

void keep_granted_orders_in_save() { hadrix::IAPManager::GrantedOrders = {&is_granted, &add_granted}; }

} // namespace game
