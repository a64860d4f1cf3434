/*
 * Sells a boost for an ordinary lucky event or makes a deluxe one ready. Remote entries set the
 * price and the decline threshold, which IsAvailable() checks against the shared decline count. A
 * delivery changes the event carried in the arguments and resets that count; a claim that leaves
 * this product's offer unused raises it.
 */
#include "game/events/lucky/product_lucky_event.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_entry.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/rewards/paid_rewards.h"
#include "game/text/string_cache.h"

namespace game {

using hadrix::ABVariables;

void ProductLuckyEvent::apply_remote_values()
{
	const auto is_mine = [this](const LuckyEventEntry& entry) {
		return entry.Type == m_lucky_event_type && entry.IsDeluxe == m_is_deluxe;
	};
	for (const auto& entry : LuckyEventEntry::parse(ABVariables::PRODUCT_LUCKY_EVENT_PRICE.Value()))
		if (const auto price = entry.get_double(); price && is_mine(entry)) setup_price(*price);
	// An entry whose number can't be read leaves the threshold as it was; where several match, the
	// last one wins.
	for (const auto& entry :
	     LuckyEventEntry::parse(ABVariables::PRODUCT_LUCKY_EVENT_DECLINE_THRESHOLD.Value()))
		if (const auto threshold = entry.get_int(); threshold && is_mine(entry))
			setup_decline_threshold(*threshold);
}

bool ProductLuckyEvent::IsAvailable() const
{
	if (!(PriceAmount() > 0) || !LuckyEventManager::IsUnlocked()) return false;
	// With a threshold of 3 the count lets the product through at 0 to 2 and withdraws it at 3.
	if (m_decline_threshold > 0 && DeclineCounter() >= m_decline_threshold) return false;
	return ProductStandard::IsAvailable();
}

void ProductLuckyEvent::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(StringCache::DISPLAY_NAMES_LUCKY_EVENT_TYPE[m_lucky_event_type]);
}

std::string ProductLuckyEvent::ConfirmDescription_00() const
{
	return engine::Texts::format("DESCRIPTION_CONFIRM_PURCHASE_LUCKY_EVENT", {get_price_text()});
}

bool ProductLuckyEvent::prepare_purchase(const Arguments& arguments)
{
	// deliver() dereferences the event without a check, so a purchase without one has to be
	// refused here.
	return bool(QuibHelper::get<LuckyEvent>(arguments));
}

bool ProductLuckyEvent::deliver(const Arguments& arguments, Arguments& /*goods*/)
{
	const Ptr<LuckyEvent> lucky_event = QuibHelper::get<LuckyEvent>(arguments);
	if (lucky_event->IsDeluxe())
		lucky_event->ready_deluxe();
	else
		lucky_event->apply_boost(BoostSource::Product);
	PaidRewards::hold(lucky_event);
	set_DeclineCounter(0);
	return true;
}

void ProductLuckyEvent::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                     const Arguments& arguments)
{
	on_product_lucky_event_purchased_event(*this, price, get_purchase_type(arguments), source);
}

void ProductLuckyEvent::add_listeners()
{
	ProductStandard::add_listeners();
	listen<&ProductLuckyEvent::on_lucky_event_claimed_listener>(
	    LuckyEventManager::on_lucky_event_claimed_event);
}

void ProductLuckyEvent::on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	// Counts a boost passed over: the product was on offer for this type, yet the event was
	// claimed with no boost or with one from another source.
	if (lucky_event && lucky_event->LuckyEventType() == m_lucky_event_type &&
	    lucky_event->BoostSourcePending() == BoostSource::Product &&
	    lucky_event->BoostSource() != BoostSource::Product)
		decline();
}

} // namespace game
