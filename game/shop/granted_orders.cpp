/*
 * Keeps one flag per granted order in the save, under a key built from the order id. The pair set
 * in IAPManager::GrantedOrders lets the store code look an order up and add one; adding reports
 * back only after enough saves are written.
 */
#include "game/shop/granted_orders.h"

#include "framework/iap/iap_manager.h"
#include "game/app/main.h"
#include "game/save/save_system.h"
#include "game/save/save_writer.h"

#include <utility>

namespace game {

static std::string key_of(const std::string& order_id) { return "IAPManager::GrantedOrder::" + order_id; }

static bool is_granted(const std::string& order_id) { return SaveSystem::get_bool(key_of(order_id)); }

// With a count of 2, the first written save registers again with 1, and the second runs on_saved.
static void call_after_saves(int count, std::function<void()> on_saved)
{
	SaveWriter::current().call_when_next_is_written([count, on_saved = std::move(on_saved)] {
		if (count <= 1) return on_saved();
		call_after_saves(count - 1, on_saved);
	});
	SaveSystem::set_IsDataModified(true);
	Main::accelerate_auto_save();
}

// An order that is recorded already was loaded, so the newest save holds it.
static void add_granted(const std::string& order_id, std::function<void()> on_saved)
{
	const int num_saves = is_granted(order_id) ? 1 : 2;
	SaveSystem::set_bool(key_of(order_id), true);
	call_after_saves(num_saves, std::move(on_saved));
}

void keep_granted_orders_in_save() { hadrix::IAPManager::GrantedOrders = {&is_granted, &add_granted}; }

} // namespace game
