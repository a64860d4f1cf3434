// The wallet: what the player owns of every currency, and the currency boxes of the board.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/economy/wallet/currency_definition.h"
#include "game/economy/wallet/currency_delta.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class Currency;
class CurrencyBox;

// The only class that changes balances. Premium currency is kept in four buckets that count as one balance: a
// gain goes to the bucket of its source, and a price is taken from the buckets in a fixed order. A type
// without a definition reads as 0 and cannot be added or spent.
class CurrencyManager : public ManagerSingleton<CurrencyManager> {
	COMPONENT(CurrencyManager, ManagerSingleton<CurrencyManager>)
	FIELDS(m_definitions_currency)

	static constexpr double CURRENCY_PREMIUM_THRESHOLD = 14962.353; // more than a player can earn in a second
	static constexpr int32_t NUM_CURRENCY_PREMIUM_HISTORY = 100;
	static constexpr const char* CURRENCY_PREMIUM_TEMPLATE_EARNED = "+{0} from {1} [{2}]";
	static constexpr const char* CURRENCY_PREMIUM_TEMPLATE_SPENT = "{0} on {1} [{2}]";

	static void setup();

	// ---- Reading
	static bool is_valid(CurrencyType type);
	static Currency* get(CurrencyType type);
	static double get_amount(CurrencyType type); // for a premium type, the sum of all four buckets
	static double get_amount_currency_premium();
	static double get_amount_currency_premium(CurrencyType bucket);
	static double get_amount_for_metrics(CurrencyType type); // for a premium type, only that bucket
	static double get_amount_max(CurrencyType type);
	static double get_amount_start(CurrencyType type);
	static bool is_amount_maxed(CurrencyType type);
	static bool is_any_amount_maxed();

	// ---- Checks. If a balance contradicts the statistics, these correct it and return false.
	static bool has_amount(const CurrencyDelta& delta);
	static bool has_amount(CurrencyType type, double amount);
	static bool has_amount_currency_premium(const CurrencyDelta& delta);
	static bool has_amount_currency_premium(double amount);
	static bool is_amount_valid(CurrencyType type);

	// ---- Adding
	static void add_amount(CurrencyType type, double amount, CurrencySource source);
	static void add_amount(const CurrencyDelta& delta);
	static void add_amount(const std::vector<CurrencyDelta>& deltas);

	// ---- Removing. Allowed only for purchases and a few other sources; tokens are removed one at a time.
	static bool is_valid_for_removal(CurrencyType type, CurrencySource source);
	static bool remove_amount(const CurrencyDelta& delta); // not for premium currency
	static bool remove_amount(CurrencyType type, double amount, CurrencySource source);
	static bool remove_all(CurrencyType type, CurrencySource source);
	// These return the amount taken from each bucket; an empty list means nothing was taken.
	static std::vector<CurrencyDelta> remove_amount_currency_premium(double amount, CurrencySource source);
	static std::vector<CurrencyDelta> remove_amount_currency_premium(const CurrencyDelta& delta);
	static std::vector<CurrencyDelta> remove_all_currency_premium(CurrencySource source);

	// ---- Setting. patch_amount() skips validation and raises only on_currency_patch_event.
	static void set_amount(CurrencyType type, double amount, CurrencySource source);
	static void patch_amount(CurrencyType type, double amount);
	static inline engine::Event<CurrencyType, double /*amount*/, double /*change*/> on_currency_patch_event;

	// ---- Customer support
	static const std::vector<std::string>& get_currency_premium_history(); // oldest first
	static void save_currency_premium_history();
	static bool IsCurrencyPremiumCheater();
	static void set_IsCurrencyPremiumCheater(bool is_cheater);
	static double TimeDailyCurrencyReset();
	static void set_TimeDailyCurrencyReset(double time);
	static bool IsPolling() { return bool(s_coroutine_poll); }

	// ---- Currency boxes. The board gives them their sockets.
	static std::shared_ptr<CurrencyBox> create_currency_box(const CurrencyDelta& delta);
	static std::shared_ptr<CurrencyBox> get_currency_box_at_socket(int32_t index);
	// Pays out the box and destroys it. Returns nullopt if it was already consumed.
	static std::optional<CurrencyDelta> consume(const std::shared_ptr<CurrencyBox>& box);
	static bool destroy(const std::shared_ptr<CurrencyBox>& box); // takes effect in the next frame
	static int32_t NumHexValuesCurrencyBox();                     // number of save slots ever used

protected:
	void on_stop_all_coroutines() override;

private:
	static void add_listeners();
	static void on_currency_premium_changed_listener(Currency& currency, double change,
	                                                 CurrencySource source);
	static engine::Routine poll_currency_premium();
	static void set_amount_currency_premium(double amount, CurrencySource source);
	static void load_currency_premium_history();
	static void setup_currency_boxes();
	static void destroy_pending_currency_boxes();

	static inline engine::RoutineSlot s_coroutine_poll;
	static inline engine::RoutineSlot s_wait_to_destroy_currency_boxes;

	std::vector<std::shared_ptr<CurrencyDefinition>> m_definitions_currency;
};

} // namespace game
