// In-app purchases with real money.
// Placeholder: the store, offers, purchases and receipt validation; no event is ever raised.
#pragma once

#include "engine/core/event.h"
#include "engine/core/value.h"

#include <algorithm>
#include <deque>
#include <string>

namespace hadrix {

struct IAPOffer {
	std::string Name;
	std::string OfferID;
	std::string Price = {}; // localised by the store
	std::string USDPrice = {};
};
struct IAPReceipt {
	std::string sku;
};
struct IAPTransactionInfo {
	const IAPOffer* Offer = nullptr;
};

class IAPManager {
public:
	static void initialize(bool /*consume_receipts*/) {}
	static bool IsInitialized() { return !Offers.empty(); }
	static const IAPOffer* get_offer_by_name(const std::string& name)
	{
		const auto offer = std::ranges::find(Offers, name, &IAPOffer::Name);
		return offer != Offers.end() ? &*offer : nullptr;
	}
	static void purchase(const IAPOffer*, const std::string& /*game_info*/,
	                     const engine::ValueMap& /*metrics*/)
	{}
	static inline std::deque<IAPOffer> Offers; // Placeholder: only tests fill it.
	static inline engine::Event<> on_initialized_event;
	static inline engine::Event<const IAPTransactionInfo&> on_purchase_initiated_event;
	static inline engine::Event<const IAPTransactionInfo&> on_purchase_attempt_failed_event;
	static inline engine::Event<const IAPReceipt&, const IAPOffer*> on_receipt_validated_event;
	static inline engine::Event<const IAPReceipt&> on_receipt_invalidated_event;
};

} // namespace hadrix
