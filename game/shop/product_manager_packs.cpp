// The pack cycle: which pack is on offer, and until when.
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_pack.h"

#include <limits>

namespace game {

// Marks a pack that has no time limit. PackSecondsRemaining() takes any negative end for this.
static constexpr double NO_END = -1; // as PackTimeEnd

// ---- The run and its cooldown

double ProductManager::PackSecondsRemaining()
{
	// Infinity passes each "time left" test, so a pack without an end does not reach its cooldown
	// until something sets a real end time.
	if (PackTimeEnd() < 0) return std::numeric_limits<double>::infinity();
	return std::max(0.0, PackTimeEnd() - Main::CurrentTime());
}

double ProductManager::PackCooldownSecondsRemaining()
{
	// Zero has two meanings: the pack is still running, or the cooldown is over. In between, with
	// an end at 1000, a cooldown of 300 and the time at 1100, 200 seconds remain.
	if (PackSecondsRemaining() > 0) return 0;
	const double cooldown = hadrix::ABVariables::SHOP_PACKS_COOLDOWN.Value();
	return std::max(0.0, PackTimeEnd() + cooldown - Main::CurrentTime());
}

bool ProductManager::IsPremiumPackAvailable()
{
	return PlayerManager::Level() >= IAP_PACK_LEVEL_REQUIREMENT &&
	       Main::CurrentTime() - LastPurchaseTime() > IAP_PACK_DISABLE_COOLDOWN;
}

// ---- The active pack

void ProductManager::setup_products_pack()
{
	s_active_product_pack = get<ProductPack>(s_pack_type_active.get());
}

bool ProductManager::is_active(const ProductPack* pack)
{
	return pack && pack == s_active_product_pack.get();
}

ProductTypeIAP ProductManager::ActivePackTypeIAP()
{
	// The saved type remains when the active pack is cleared, which lets cycle_product_pack() go
	// on from the last pack shown.
	return s_active_product_pack ? s_active_product_pack->ProductTypeIAP() : s_pack_type_active.get();
}

HabitatType ProductManager::get_habitat_type(const ProductBase* product)
{
	const auto* const pack = dynamic_cast<const ProductPack*>(product);
	return pack ? pack->HabitatType() : HabitatType::Invalid;
}

// More than a getter: it drops a pack that has run out, refreshes a valid one, and otherwise
// schedules the cycle, so null may be followed by a pack on a later call.
ProductPack* ProductManager::get_active_product_pack()
{
	if (IsPackExpired() || IsPackOnCooldown()) s_active_product_pack = nullptr;
	// Availability counts only once the store is initialised. Until then the restored pack is
	// kept.
	if (s_active_product_pack && s_is_iap_initialized && !s_active_product_pack->IsAvailable())
		s_active_product_pack = nullptr;

	if (s_active_product_pack)
		s_active_product_pack->refresh();
	else if (!IsPackOnCooldown())
		wait_to_cycle_product_pack();
	return s_active_product_pack.get();
}

// A caller that asks in every frame must not keep postponing the cycle, so a pending call is left to run.
void ProductManager::wait_to_cycle_product_pack()
{
	if (!s_wait_to_cycle_product_pack) wait_to_call(&cycle_product_pack, s_wait_to_cycle_product_pack);
}

void ProductManager::cycle_product_pack()
{
	if (!s_is_iap_initialized) return;
	stop_coroutine(s_wait_to_cycle_product_pack);
	std::vector<ProductPack*> packs = get<ProductPack>();
	const auto last = std::ranges::find(packs, ActivePackTypeIAP(), &ProductPack::ProductTypeIAP);
	// Puts the pack after the last one at the front: with A B C D and B last, the order is C D A
	// B. B comes up again only when the others fail.
	if (last != packs.end()) std::ranges::rotate(packs, last + 1);
	// The test itself activates the pack, and none_of stops at the first success, so at most one
	// pack is set.
	if (std::ranges::none_of(packs, &set_active_product_pack)) s_active_product_pack = nullptr;
}

bool ProductManager::set_active_product_pack(ProductPack* pack)
{
	if (!pack || !pack->IsAvailable() || is_active(pack)) return false;
	s_active_product_pack = pack;
	s_pack_type_active = pack->ProductTypeIAP();
	const double now = Main::CurrentTime();
	// A start time that is not in the past keeps the stored start and end.
	if (PackTimeStart() < now) {
		s_pack_time_start = now;
		s_pack_time_end = pack->Duration() > 0 ? now + pack->Duration() : NO_END;
	}
	// Raised last, so listeners find the new pack and its times in place.
	on_product_pack_changed_event(*pack);
	return true;
}

// ---- Listeners

// A new socket cuts the cooldown short for the pack of its habitat.
void ProductManager::on_habitat_socket_acquired_listener(HabitatType habitat_type, int32_t /*index*/)
{
	if (!s_is_iap_initialized || !IsPackOnCooldown()) return;
	// If no pack fits, the null is turned down by set_active_product_pack() and the cooldown goes
	// on.
	set_active_product_pack(find<ProductPack>(
	    [&](const ProductPack& pack) { return pack.HabitatType() == habitat_type && pack.IsAvailable(); }));
}

void ProductManager::on_product_pack_purchased_listener(ProductPack& pack, const CurrencyDelta&, PurchaseType,
                                                        ValidationBehavior*)
{
	// Ends the run at once, so the cooldown counts from the purchase. A festival pack leaves the
	// current times alone.
	if (pack.ProductTypeIAP() != ProductTypeIAP::PackFestival) s_pack_time_end = Main::CurrentTime();
	update_purchase_history_iap(pack);
}

} // namespace game
