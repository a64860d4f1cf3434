// In-app purchases with real money: offers, the store, and receipts that are granted exactly once.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "framework/iap/iap_file.h"
#include "framework/iap/iap_receipt_validator.h"
#include "framework/iap/iap_records.h"
#include "framework/runtime/lifecycle/singleton.h"
#include "platform/store/qv_iap_plugin.h"

#include <deque>
#include <set>
#include <string>
#include <vector>

namespace engine {
class Routine;
}

namespace hadrix {

// A purchase survives a crash at any step, because each holder lets go only once the next has it on disk: the
// store keeps it until the receipt is written, and the receipt stays until the game has saved the goods
// twice, since a damaged save is replaced by the previous one.
class IAPManager : public Singleton<IAPManager>, private platform::QVIAPCallback {
public:
	static constexpr const char* OFFERS_FILE = "shop/offers.json";
	static constexpr double PENDING_PURCHASE_LIFETIME = 300; // seconds
	static constexpr double VALIDATION_RETRY_INTERVAL = 60;  // seconds

	// How the game records granted orders in its save. Set both before initialize().
	struct Ledger {
		std::function<bool(const std::string& order_id)> contains;
		// Called in the frame in which the goods are granted, and once after a restart. It calls `on_saved`
		// when the newest and the previous save on disk both hold the order.
		std::function<void(const std::string& order_id, std::function<void()> on_saved)> add;
	};
	static inline Ledger GrantedOrders;

	// Without `consume_receipts` the store keeps every purchase and reports it again at each start.
	static void initialize(bool consume_receipts);
	static bool IsInitialized() { return !Offers.empty(); }
	static inline std::deque<IAPOffer> Offers; // empty until the store has sent its prices
	static const IAPOffer* get_offer_by_name(const std::string& name); // null if there is none
	static void localize_prices(); // after a change of the player's language
	static void purchase(const IAPOffer* offer, const std::string& game_info,
	                     const engine::ValueMap& metric_data);
	static const std::vector<IAPReceipt>& Receipts() { return Instance().m_receipts; }

	static inline engine::Event<> on_initialized_event;
	static inline engine::Event<const IAPTransactionInfo&> on_purchase_initiated_event;
	static inline engine::Event<const IAPTransactionInfo&> on_purchase_attempt_failed_event;
	// Listeners grant the goods before they return.
	static inline engine::Event<const IAPReceipt&, const IAPOffer*> on_receipt_validated_event;
	static inline engine::Event<const IAPReceipt&> on_receipt_invalidated_event;
	// The server did not answer, and the receipt is sent again later. Raised once for a purchase.
	static inline engine::Event<const IAPReceipt&> on_receipt_delayed_event;

private:
	friend class Singleton<IAPManager>;
	IAPManager() = default;

	void on_store_ready(const std::vector<platform::StorePrice>& prices,
	                    const std::vector<platform::StorePurchase>& unconsumed) override;
	void on_purchase_succeeded(const platform::StorePurchase& purchase) override;
	void on_purchase_failed(const std::string& sku, const std::string& error) override;

	bool is_pending(const std::string& sku) const;
	void remove_pending(const std::string& sku);
	void save_pending();

	void add_receipt(const platform::StorePurchase& purchase);
	void remove_receipt(const std::string& order_id);
	bool save_receipts();
	void send_receipts();
	void remove_when_saved(const std::string& order_id);
	void on_validation_result(const std::string& order_id, IAPReceiptValidator::Result result);
	void grant(IAPReceipt receipt);
	static void on_connected_listener(bool is_connected);
	engine::Routine retry_routine();

	bool m_is_started = false;
	bool m_is_consuming = false;
	std::vector<IAPOffer> m_listed_offers; // as authored, without the store's prices
	IAPFile m_pending_file{"pending_purchases"};
	IAPFile m_receipts_file{"receipts"};
	std::vector<IAPPendingPurchase> m_pending;
	std::vector<IAPReceipt> m_receipts;
	std::set<std::string> m_orders_in_progress; // being validated, or granted and waiting for the save
};

} // namespace hadrix
