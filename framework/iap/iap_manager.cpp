/*
 * Takes a purchase from the player's attempt to the granted goods. purchase() stores a pending
 * entry and asks the store; the store's callback turns it into a stored receipt, which goes to the
 * validator and is granted on a valid verdict. m_orders_in_progress keeps a receipt from being
 * sent again while it awaits a verdict or the game's save. A receipt without an answer stays
 * stored and is sent again after a delay, on reconnecting or with the next purchase.
 */
#include "framework/iap/iap_manager.h"

#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/values/date.h"
#include "framework/runtime/collections/dictionary_extensions.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/apps_flyer.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/session/network_state_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace hadrix {

using engine::ValueMap;
using Keys = MetricsKeysIAP;
using platform::QVIAPPlugin;

// UTC, so that a change of time zone doesn't alter the age of a pending purchase.
static double now() { return (engine::Date::utc_now() - engine::Date()).total_seconds(); }

static void track(const char* event, ValueMap data)
{
	Metrics::track_event_vital(MetricEventData(event, std::move(data)));
}

static ValueMap with_offer(ValueMap data, const IAPOffer* offer)
{
	// Without an offer the data passes unchanged, so failed attempts that have none can be tracked
	// through the same call.
	if (!offer) return data;
	data.set(Keys::PARAM_OFFER, offer->Name);
	data.set(Keys::PARAM_PRODUCT_ID, offer->OfferID);
	data.set(Keys::PARAM_USD_PRICE, offer->USDPrice);
	return data;
}

// ---- Offers

static std::vector<IAPOffer> read_offers()
{
	const auto list =
	    MiniJsonExtensions::list_from_json(engine::load_text(IAPManager::OFFERS_FILE).value_or(""));
	if (!list) engine::log_error(std::string(IAPManager::OFFERS_FILE) + " is missing or is not a JSON list.");
	std::vector<IAPOffer> offers;
	for (const engine::Value& entry : list.value_or(engine::ValueList())) {
		const auto text = [&](const char* key) {
			return DictionaryExtensions::string_or_default(entry, key);
		};
		offers.push_back({.Name = text("Name"),
		                  .OfferID = text("OfferID"),
		                  .USDPrice = text("USDPrice"),
		                  .Title = text("Title")});
	}
	return offers;
}

// The caller picks the field to compare, and null means no match. The pointer stays usable while
// offers are only appended, because a deque doesn't move its elements then.
static const IAPOffer* find_offer(std::string IAPOffer::* field, const std::string& value)
{
	const auto offer = std::ranges::find(IAPManager::Offers, value, field);
	return offer != IAPManager::Offers.end() ? &*offer : nullptr;
}

const IAPOffer* IAPManager::get_offer_by_name(const std::string& name)
{
	return find_offer(&IAPOffer::Name, name);
}

void IAPManager::localize_prices()
{
	for (const platform::StorePrice& price : QVIAPPlugin::instance().prices()) {
		// Only the displayed text is replaced; the currency code and the amount stay as
		// on_store_ready() set them.
		const auto offer = std::ranges::find(Offers, price.product_id, &IAPOffer::OfferID);
		if (offer != Offers.end()) offer->Price = price.text;
	}
}

// ---- Starting

void IAPManager::initialize(bool consume_receipts)
{
	IAPManager& self = Instance();
	if (std::exchange(self.m_is_started, true)) return;
	self.m_is_consuming = consume_receipts;
	self.m_listed_offers = read_offers();
	self.m_pending = self.m_pending_file.read<IAPPendingPurchase>();
	self.m_receipts = self.m_receipts_file.read<IAPReceipt>();

	std::vector<platform::StoreListing> listings;
	for (const IAPOffer& offer : self.m_listed_offers)
		listings.push_back({offer.OfferID, offer.Title, offer.USDPrice});
	// Both lists must be loaded by now, since the store's callbacks change them and write them
	// back to their files.
	QVIAPPlugin::instance().start(std::move(listings), self);
}

void IAPManager::on_store_ready(const std::vector<platform::StorePrice>& prices,
                                const std::vector<platform::StorePurchase>& unconsumed)
{
	// The authored list is emptied as it is read, so another call could not add the same offers
	// twice.
	for (IAPOffer& offer : std::exchange(m_listed_offers, {})) {
		const auto price = std::ranges::find(prices, offer.OfferID, &platform::StorePrice::product_id);
		if (price == prices.end()) continue; // the store does not sell it
		offer.Price = price->text;
		offer.CurrencyCode = price->currency_code;
		offer.LocalPrice = price->amount;
		Offers.push_back(std::move(offer));
	}
	// Must run before the pending list is emptied, because add_receipt() takes game_info and
	// metric_data from it.
	for (const platform::StorePurchase& purchase : unconsumed) add_receipt(purchase);
	if (!std::exchange(m_pending, {}).empty()) save_pending(); // the rest never reached the store

	on_initialized_event(); // products find their offers here, so no receipt is sent earlier
	NetworkStateManager::OnConnectedEvent.add<&on_connected_listener>();
	send_receipts();
}

// ---- Buying

static void fail_attempt(const IAPOffer* offer, const std::string& error)
{
	track(Keys::EVENT_PURCHASE_FAILED, with_offer({{Keys::PARAM_ERROR, error}}, offer));
	IAPManager::on_purchase_attempt_failed_event({offer, error});
}

void IAPManager::purchase(const IAPOffer* offer, const std::string& game_info, const ValueMap& metric_data)
{
	IAPManager& self = Instance();
	track(Keys::EVENT_PURCHASE_INITIATED, with_offer(metric_data, offer));
	if (!offer) return fail_attempt(offer, "No Offer Found");
	if (offer->OfferID.empty()) return fail_attempt(offer, "No offer ID found for IAPOffer " + offer->Name);
	if (self.is_pending(offer->OfferID)) return fail_attempt(offer, "Purchase Already Pending for Offer");

	self.remove_pending(offer->OfferID); // an expired one
	self.m_pending.push_back({offer->OfferID, now(), game_info, metric_data});
	// Saved before the store is asked, so that a purchase completed after a restart can still find
	// its game_info. A failed write is tracked but doesn't stop the purchase.
	self.save_pending();
	on_purchase_initiated_event({offer});
	QVIAPPlugin::instance().purchase(offer->OfferID);
}

// A purchase dated far in the future counts as expired too: the device's clock was set back.
bool IAPManager::is_pending(const std::string& sku) const
{
	const auto pending = std::ranges::find(m_pending, sku, &IAPPendingPurchase::sku);
	// An entry 299 seconds old still blocks a new attempt, one of 300 doesn't, and neither does
	// one dated 400 seconds ahead.
	return pending != m_pending.end() && std::abs(now() - pending->time) < PENDING_PURCHASE_LIFETIME;
}

void IAPManager::remove_pending(const std::string& sku)
{
	// The file is rewritten only if an entry was really removed.
	if (std::erase_if(m_pending, [&](const IAPPendingPurchase& pending) { return pending.sku == sku; }) > 0)
		save_pending();
}

void IAPManager::save_pending()
{
	if (!m_pending_file.write(m_pending)) track(Keys::EVENT_SERIALIZED_PENDING_PURCHASE_FILE_FAILED, {});
}

void IAPManager::on_purchase_failed(const std::string& sku, const std::string& error)
{
	// Removed before the event is raised, so a listener can start a new attempt for the same offer
	// at once.
	remove_pending(sku);
	fail_attempt(find_offer(&IAPOffer::OfferID, sku), error);
}

void IAPManager::on_purchase_succeeded(const platform::StorePurchase& purchase)
{
	track(Keys::EVENT_STORE_RETURNED,
	      {{Keys::PARAM_PRODUCT_ID, purchase.product_id}, {Keys::PARAM_ORDER_ID, purchase.order_id}});
	add_receipt(purchase);
	send_receipts();
}

// ---- Receipts

// If the receipt cannot be written the purchase is not consumed, so the store reports it at the next start.
void IAPManager::add_receipt(const platform::StorePurchase& purchase)
{
	// The store reports an order again if it was not consumed, for instance after a crash just
	// behind the write. It is not stored twice, but it still reaches the consume step below.
	if (std::ranges::count(m_receipts, purchase.order_id, &IAPReceipt::order_id) > 0) {
		track(Keys::EVENT_DUPLICATE_RECEIPT_ID, {{Keys::PARAM_ORDER_ID, purchase.order_id}});
	} else {
		IAPReceipt& receipt = m_receipts.emplace_back(IAPReceipt{purchase.product_id, purchase.order_id});
		const auto pending = std::ranges::find(m_pending, receipt.sku, &IAPPendingPurchase::sku);
		if (pending != m_pending.end()) {
			receipt.game_info = pending->game_info;
			receipt.metric_data = pending->metric_data;
		}
	}
	if (save_receipts() && m_is_consuming) QVIAPPlugin::instance().consume(purchase.order_id);
	remove_pending(purchase.product_id);
}

void IAPManager::remove_receipt(const std::string& order_id)
{
	// The id must not be a reference into m_receipts, because erasing moves and destroys the
	// strings there while they are compared. The callers pass copies of their own.
	std::erase_if(m_receipts, [&](const IAPReceipt& receipt) { return receipt.order_id == order_id; });
	m_orders_in_progress.erase(order_id);
	save_receipts();
}

bool IAPManager::save_receipts()
{
	if (m_receipts_file.write(m_receipts)) return true;
	track(Keys::EVENT_SERIALIZED_RECEIPTS_FILE_FAILED, {});
	return false;
}

void IAPManager::send_receipts()
{
	// Loops over a copy, because remove_receipt() changes m_receipts if the ledger calls back at
	// once.
	for (const IAPReceipt& receipt : std::vector(m_receipts)) {
		const std::string& order_id = receipt.order_id;
		if (m_orders_in_progress.contains(order_id)) continue;
		// The save already holds this order, so the goods are not granted again; the receipt only
		// waits for the second save.
		if (GrantedOrders.contains && GrantedOrders.contains(order_id)) {
			// Marked first: remove_receipt() takes the mark away, and if it ran before this line
			// the order would stay marked.
			m_orders_in_progress.insert(order_id);
			remove_when_saved(order_id);
		} else if (!find_offer(&IAPOffer::OfferID, receipt.sku)) { // kept for a version that sells it
			// Not marked as in progress, so each later pass looks for the offer again.
			track(Keys::EVENT_FAILED_TO_FIND_OFFER_FOR_RECEIPT, {{Keys::PARAM_PRODUCT_ID, receipt.sku}});
		} else {
			m_orders_in_progress.insert(order_id);
			IAPReceiptValidator::send(receipt, [this, order_id](IAPReceiptValidator::Result result) {
				on_validation_result(order_id, result);
			});
		}
	}
}

void IAPManager::on_validation_result(const std::string& order_id, IAPReceiptValidator::Result result)
{
	// Searched anew, since the list may have changed while the request was under way.
	const auto stored = std::ranges::find(m_receipts, order_id, &IAPReceipt::order_id);
	if (stored == m_receipts.end()) return;
	// A copy, because removing the receipt makes `stored` invalid and the listeners still need the
	// data.
	const IAPReceipt receipt = *stored;
	switch (result) {
	case IAPReceiptValidator::Result::Valid: return grant(receipt);
	case IAPReceiptValidator::Result::Refused:
		remove_receipt(order_id);
		return on_receipt_invalidated_event(receipt);
	case IAPReceiptValidator::Result::NoAnswer:
		// Without this, send_receipts() would skip the order when the retry comes.
		m_orders_in_progress.erase(order_id);
		CoroutineManager::Instance().start_coroutine(this, "retry_routine", retry_routine());
		// The flag goes into the stored receipt, while listeners get the copy made above, in which
		// it is still false.
		if (std::exchange(stored->is_delay_reported, true)) return;
		save_receipts();
		return on_receipt_delayed_event(receipt);
	}
}

void IAPManager::remove_when_saved(const std::string& order_id)
{
	GrantedOrders.add(order_id, [this, order_id] { remove_receipt(order_id); });
}

void IAPManager::grant(IAPReceipt receipt)
{
	const IAPOffer* const offer = find_offer(&IAPOffer::OfferID, receipt.sku);
	// The order enters the ledger before the listeners grant the goods, so a save that they
	// trigger already includes it. Without a ledger, the receipt is dropped as soon as they
	// return.
	if (GrantedOrders.add) remove_when_saved(receipt.order_id);
	on_receipt_validated_event(receipt, offer);
	if (!GrantedOrders.add) remove_receipt(receipt.order_id);

	// Starts from the metric data given to purchase(), so the completed event carries the same
	// details as the initiated one.
	ValueMap data = with_offer(receipt.metric_data, offer);
	data.set(Keys::PARAM_ORDER_ID, receipt.order_id);
	track(Keys::EVENT_PURCHASE_COMPLETED, std::move(data));
	AppsFlyer::track_purchase(offer->CurrencyCode, offer->LocalPrice, offer->USDPrice);
}

void IAPManager::on_connected_listener(bool is_connected)
{
	if (is_connected) Instance().send_receipts();
}

engine::Routine IAPManager::retry_routine()
{
	// Afterwards every receipt not in progress is sent. Another missing answer starts this routine
	// again, so the attempts go on until there is a verdict.
	co_await engine::after(VALIDATION_RETRY_INTERVAL);
	send_receipts();
}

} // namespace hadrix
