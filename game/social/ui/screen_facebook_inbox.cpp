/*
 * Lists the received app requests and answers the ticked ones. accept_requests sorts them into
 * gifts, summed by currency, and asks, whose friend ids are grouped by currency and cut into
 * chunks. accept_routine then pays the gifts, sends a gift for each group of asks, deletes the
 * asks and dismisses the screen. Each request is deleted only after it has been paid or answered,
 * so the order of these steps matters.
 */
#include "game/social/ui/screen_facebook_inbox.h"

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/social/facebook_exchange_data.h"
#include "game/social/facebook_reward_manager.h"
#include "game/text/string_cache.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/util/enum_helper.h"

#include <algorithm>

namespace game {

using hadrix::QVFacebookManager;

WidgetCurrency* ScreenFacebookInbox::WidgetRewardKey() const { return m_widget_reward_key.get(); }

ScreenScrollable::Entries ScreenFacebookInbox::build_data()
{
	Entries entries;
	// Requests whose type yields no currency stay off the list, and accepting does not touch them
	// because it works from the list.
	for (const auto& request : QVFacebookManager::Requests())
		if (request &&
		    FacebookRewardManager::parse_currency_type(request->RequestType) != CurrencyType::Invalid)
			entries.push_back(std::make_shared<FacebookExchangeData>(request));
	return entries;
}

// Besides the tick, this checks all that accept_requests later dereferences: the friend, the
// request and the first currency delta.
static bool is_accepted(const FacebookExchangeData& entry)
{
	return entry.Friend && entry.Request && !entry.Request->RequestType.empty() && entry.IsSelected &&
	       !entry.CurrencyDelta.empty() &&
	       entry.CurrencyDelta.front().CurrencyType() != CurrencyType::Invalid;
}

void ScreenFacebookInbox::accept_requests()
{
	const auto entries = exchanges();
	if (entries.empty()) return;
	show_pending();
	// Starts from nothing, or the sums of an earlier accept would be paid again.
	m_currency_delta.clear();
	Agreements agreements;
	Requests requests;
	Entries kept;
	for (const auto& entry : entries) {
		if (!is_accepted(*entry)) continue;
		kept.push_back(entry);
		requests.push_back(entry->Request);
		if (FacebookRewardManager::is_agreement(entry->Request->RequestType)) {
			append_currency(entry->CurrencyDelta);
			continue;
		}
		const CurrencyType type = entry->CurrencyDelta.front().CurrencyType();
		// The search keeps the currencies in the order first met. For a new one, insert returns
		// the added pair, so askers can be used below either way.
		auto askers = std::ranges::find(agreements, type, &Agreements::value_type::first);
		if (askers == agreements.end()) askers = agreements.insert(askers, {type, {}});
		append_to_chunks(askers->second, entry->Friend->Id);
	}
	// Entries that were not accepted leave the list here, because send_chunk_routine scrolls
	// through whatever the list holds.
	m_scroll_view_layout->rebuild(kept);
	// The routine takes its arguments by value, since these locals end before it does.
	start_coroutine(accept_routine(m_currency_delta, agreements, requests), m_coroutine_accept);
	on_facebook_requests_accepted_event(int32_t(requests.size()));
}

void ScreenFacebookInbox::append_currency(const std::vector<CurrencyDelta>& currencys)
{
	for (const CurrencyDelta& delta : currencys) {
		// One sum is kept for each currency: gifts of 2 and 3 in the same currency end as a single
		// delta of 5.
		const auto sum =
		    std::ranges::find(m_currency_delta, delta.CurrencyType(), &CurrencyDelta::CurrencyType);
		if (sum == m_currency_delta.end())
			m_currency_delta.push_back(delta);
		else
			*sum = *sum + delta;
	}
}

// Deletes the requests that give that currency, and takes them off the list.
static void delete_gifts(QVFacebookManager::RequestList& requests, CurrencyType currency_type)
{
	// Moves the matching gifts to the back and returns that range; the other requests keep their
	// order.
	const auto gifts = std::ranges::stable_partition(requests, [&](const auto& request) {
		return !FacebookRewardManager::is_agreement(request->RequestType) ||
		       FacebookRewardManager::parse_currency_type(request->RequestType) != currency_type;
	});
	// Has to come before the erase, because gifts points into requests.
	QVFacebookManager::delete_app_request({gifts.begin(), gifts.end()}, /*discard_requests=*/false);
	requests.erase(gifts.begin(), gifts.end());
}

// Does not wait for the answers to the gifts that it sends.
engine::Routine ScreenFacebookInbox::accept_routine(std::vector<CurrencyDelta> currencies,
                                                    Agreements agreements, Requests requests)
{
	// Blocks the navigation too: leaving half-way would keep answered asks in the inbox.
	const ScopedLock lock = UIManager::disable_input_scoped();
	co_await engine::after(1);
	m_chunks_pending = 0;
	float duration = 0;
	for (const CurrencyDelta& total : currencies) {
		CurrencyManager::add_amount(total);
		delete_gifts(requests, total.CurrencyType()); // at once, or quitting now would pay them again
		duration = FlyoffManager::show_flyoffs(this, total, m_widget_button_accept, /*show_text=*/true,
		                                       /*add_duration_text=*/false);
		co_await UIManager::WAIT_FOR_UI_REFRESH;
	}
	// Lets the flyoffs started last play out; without gifts the duration is still 0.
	co_await engine::after(duration);

	for (const auto& [type, chunks] : agreements) {
		const std::string message = build_message(StringCache::KEYS_AGREEMENT_CURRENCY, type);
		// The prefix sets a gift apart from an ask, whose type is the bare currency name.
		const std::string request_type = FacebookRewardManager::AGREEMENT + EnumHelper::get_string(type);
		// Waiting on the slot sends the currencies one after another, as they share this slot and
		// the scrolling list.
		start_coroutine(send_chunk_routine(chunks, message, request_type), m_coroutine_send_chunk);
		co_await m_coroutine_send_chunk;
	}
	co_await engine::next_frame;
	// The paid gifts are already out of requests. The asks go last, so an interruption before this
	// point leaves them in the inbox and does not lose them unanswered.
	QVFacebookManager::delete_app_request(requests, /*discard_requests=*/false);
	dismiss(UISource::ScreenFacebookInboxButtonAccept);
}

} // namespace game
