/*
 * Lists the friends who can be asked for one currency and sends the ask to those ticked. The
 * currency is stored before the base screen shows, because build_data depends on it. send_requests
 * cuts the ticked friends into chunks, and request_routine sends them and holds the screen open
 * while m_chunks_pending is above 0. Answers and failures lower that count, and the time-out sets
 * it to 0.
 */
#include "game/social/ui/screen_facebook_request.h"

#include "framework/social/facebook/qv_facebook_friend.h"
#include "game/enums/ui_source.h"
#include "game/social/facebook_exchange_data.h"
#include "game/social/facebook_reward_manager.h"
#include "game/text/string_cache.h"
#include "game/util/enum_helper.h"

namespace game {

void ScreenFacebookRequest::show(const Arguments& arguments)
{
	// An argument that gives no currency falls back to Invalid, which leads to an empty list.
	if (arguments.size() > 1) invoke_show(EnumHelper::get_enum(arguments, CurrencyType::Invalid), arguments);
}

void ScreenFacebookRequest::invoke_show(CurrencyType currency_type, const Arguments& arguments)
{
	m_currency_type = currency_type;
	ScreenFacebookScrollable::show(arguments);
}

ScreenScrollable::Entries ScreenFacebookRequest::build_data()
{
	Entries entries;
	if (m_currency_type == CurrencyType::Invalid) return entries;
	for (const auto& user :
	     FacebookRewardManager::get_available_friends(EnumHelper::get_string(m_currency_type)))
		entries.push_back(std::make_shared<FacebookExchangeData>(user, m_currency_type));
	return entries;
}

void ScreenFacebookRequest::send_requests()
{
	const auto entries = exchanges();
	if (m_currency_type == CurrencyType::Invalid || entries.empty()) return;
	show_pending();
	Chunks friends;
	Entries kept;
	for (const auto& entry : entries) {
		if (!entry->Friend || !entry->IsSelected) continue;
		kept.push_back(entry);
		// The kept entries and the ids grow together, so the list scrolls through the same
		// friends, in the same order, as the chunks.
		append_to_chunks(friends, entry->Friend->Id);
	}
	m_scroll_view_layout->rebuild(kept);
	start_coroutine(request_routine(friends), m_coroutine_request);
}

engine::Routine ScreenFacebookRequest::request_routine(Chunks friends)
{
	co_await engine::after(1);
	// Counts from zero, so that only the chunks sent below are waited for.
	m_chunks_pending = 0;
	const std::string message = build_message(StringCache::KEYS_REQUEST_CURRENCY, m_currency_type);
	start_coroutine(send_chunk_routine(friends, message, EnumHelper::get_string(m_currency_type)),
	                m_coroutine_send_chunk);
	// Returns once the last chunk is sent. For 100 friends that is three sends, of 49, 49 and 2;
	// answers arriving meanwhile already lower the count.
	co_await m_coroutine_send_chunk;

	// The time-out starts only now, because sending to very many friends can outlast it.
	wait_to_call([this] { on_wait_for_timeout_complete(); }, m_wait_for_timeout, FACEBOOK_TIMEOUT);
	while (m_chunks_pending > 0) co_await engine::next_frame;
	dismiss(UISource::ScreenFacebookRequestCoroutine);
}

void ScreenFacebookRequest::on_app_request_completed_listener(const Ids& friend_ids,
                                                              const std::string& request_type)
{
	// An answer that comes when nothing is pending, such as after the time-out, is ignored and not
	// passed to the reward manager.
	if (m_chunks_pending < 1) return;
	FacebookRewardManager::update_sent_app_requests(friend_ids, request_type);
	--m_chunks_pending;
}

} // namespace game
