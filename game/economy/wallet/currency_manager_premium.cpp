// Premium currency: spending from its buckets, the check for sudden gains, and the history for support.
#include "engine/values/format.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/rules/currency_rules.h"
#include "game/save/saved.h"
#include "game/text/list_texts.h"
#include "game/text/number_texts.h"
#include "game/util/enum_list.h"

#include <ranges>

namespace game {

static Saved<bool> s_is_currency_premium_cheater{"CurrencyManager::IsCurrencyPremiumCheater"};
static Saved<std::string> s_saved_history{"CurrencyManager::PremiumHistory"};
static SavedTime s_time_daily_currency_reset{"CurrencyManager::TimeDailyCurrencyReset", by_next_reset};
// Working copy of the history, oldest first and at most 100 lines; s_saved_history holds it as one
// text with '|' between the lines.
static std::vector<std::string> s_currency_premium_history;
static double s_bought_since_poll = 0; // with real money, which the poll does not count as a sudden gain

bool CurrencyManager::IsCurrencyPremiumCheater() { return s_is_currency_premium_cheater; }
void CurrencyManager::set_IsCurrencyPremiumCheater(bool is_cheater)
{
	s_is_currency_premium_cheater = is_cheater;
}
double CurrencyManager::TimeDailyCurrencyReset() { return s_time_daily_currency_reset; }
void CurrencyManager::set_TimeDailyCurrencyReset(double time) { s_time_daily_currency_reset = time; }

// ---- Spending

std::vector<CurrencyDelta> CurrencyManager::remove_amount_currency_premium(double amount,
                                                                           CurrencySource source)
{
	// Checks the whole price first, so a price that cannot be paid in full takes nothing from any
	// bucket.
	if (!(amount > 0) || amount > get_amount_currency_premium()) return {};
	if (!is_valid_for_removal(CurrencyType::Premium, source)) return {};
	std::vector<CurrencyDelta> receipt;
	for (const CurrencyType bucket : EnumList::CURRENCY_TYPE_PREMIUM) {
		// A price of 30 against buckets of 10, 0, 25 and 5 takes 10, nothing, 20 and nothing, and
		// the receipt lists two entries that add up to 30.
		const double part = std::min(amount, get_amount_currency_premium(bucket));
		// A bucket for which get() returns null reads as 0 and is skipped here, so the pointer
		// used below is not null.
		if (part <= 0) continue;
		get(bucket)->change_amount(-part, source);
		receipt.emplace_back(bucket, part, source);
		amount -= part;
	}
	return receipt;
}

std::vector<CurrencyDelta> CurrencyManager::remove_amount_currency_premium(const CurrencyDelta& delta)
{
	if (!delta.IsCurrencyPremium()) return {};
	return remove_amount_currency_premium(delta.Amount(), delta.CurrencySource());
}

std::vector<CurrencyDelta> CurrencyManager::remove_all_currency_premium(CurrencySource source)
{
	return remove_amount_currency_premium(get_amount_currency_premium(), source);
}

// Makes the four buckets hold that amount together, whether or not the source may spend currency.
void CurrencyManager::set_amount_currency_premium(double amount, CurrencySource source)
{
	double excess = get_amount_currency_premium() - std::max(0.0, amount);
	if (excess < 0) return add_amount(CurrencyType::Premium, -excess, source);
	// Takes from the last bucket first, the reverse of spending. Lowering buckets of 10, 0, 25 and
	// 5 to 25 in total removes 5 from the fourth and 10 from the third.
	for (const CurrencyType bucket : EnumList::CURRENCY_TYPE_PREMIUM | std::views::reverse) {
		const double part = std::min(excess, get_amount_currency_premium(bucket));
		if (part <= 0) continue;
		get(bucket)->change_amount(-part, source);
		Statistics::patch_currency(*get(bucket)); // The removed amount may never have counted as acquired.
		excess -= part;
	}
}

// ---- Watching

// Takes back a gain within one second that is larger than any that the game grants.
engine::Routine CurrencyManager::poll_currency_premium()
{
	for (;;) {
		// The baseline and the bought amount start anew together, with no wait between them, so a
		// purchase is either in the baseline or counted as bought, not both.
		const double previous = get_amount_currency_premium();
		s_bought_since_poll = 0;
		co_await hadrix::CoroutineHelper::WAIT_FOR_SECONDS_01;
		const double expected = previous + s_bought_since_poll;
		// From 100 with 500 bought, 600 is expected. A balance of 20000 is 19400 above that, so it
		// is set back to 600 and the player is flagged. Smaller gains pass and become part of the
		// next baseline.
		if (get_amount_currency_premium() - expected < CURRENCY_PREMIUM_THRESHOLD) continue;
		set_amount(CurrencyType::Premium, expected, CurrencySource::Patch);
		set_IsCurrencyPremiumCheater(true);
	}
}

void CurrencyManager::on_currency_premium_changed_listener(Currency& currency, double change,
                                                           CurrencySource source)
{
	// Purchases raise what the poll allows. Any other single gain that reaches the threshold sets
	// the flag at once, while taking it back is left to the poll.
	if (EnumHelper::is_iap(source))
		s_bought_since_poll += std::max(0.0, change);
	else if (change >= CURRENCY_PREMIUM_THRESHOLD)
		set_IsCurrencyPremiumCheater(true);

	// Drops the oldest line to make room. Testing for equality is enough, because loading cuts the
	// list to 100 and each change adds one line.
	if (s_currency_premium_history.size() == NUM_CURRENCY_PREMIUM_HISTORY)
		s_currency_premium_history.erase(s_currency_premium_history.begin());
	// The last value is the balance of the changed bucket, not the sum of the four.
	s_currency_premium_history.push_back(engine::format(
	    change > 0 ? CURRENCY_PREMIUM_TEMPLATE_EARNED : CURRENCY_PREMIUM_TEMPLATE_SPENT,
	    StringHelper::to_stored_string(change), EnumHelper::get_string(source), currency.Amount()));
}

// ---- The history

const std::vector<std::string>& CurrencyManager::get_currency_premium_history()
{
	save_currency_premium_history();
	return s_currency_premium_history;
}

// Writes an empty field for each unused line, so that the text always has the same number of fields.
void CurrencyManager::save_currency_premium_history()
{
	std::string text;
	for (size_t i = 0; i < NUM_CURRENCY_PREMIUM_HISTORY; ++i) {
		if (i > 0) text += '|';
		if (i < s_currency_premium_history.size()) text += s_currency_premium_history[i];
	}
	s_saved_history = text;
}

void CurrencyManager::load_currency_premium_history()
{
	s_currency_premium_history = StringHelper::split_list(s_saved_history.get());
	if (s_currency_premium_history.size() > NUM_CURRENCY_PREMIUM_HISTORY)
		s_currency_premium_history.resize(NUM_CURRENCY_PREMIUM_HISTORY);
}

void CurrencyManager::add_listeners()
{
	listen<&save_currency_premium_history>(Main::on_main_pause_event);
	listen<&on_currency_premium_changed_listener>(Currency::on_currency_premium_changed_event);
	// Destroyed boxes would otherwise wait for the next frame, so they are also cleared when a
	// save write starts.
	listen<&destroy_pending_currency_boxes>(SaveSystem::on_save_system_write_started_event);
}

} // namespace game
