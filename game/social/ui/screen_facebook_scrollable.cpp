/*
 * Fills a list from the entries that a subclass builds, keeps the buttons in line with the ticks,
 * and sends app requests in chunks. The ticks live in the IsSelected flags of the entries, which
 * the list and the subclasses share through pointers. To send, a subclass cuts the friend ids with
 * append_to_chunks, builds the message and runs send_chunk_routine. Each send raises
 * m_chunks_pending, and the listeners lower it when an answer or a failure comes in.
 */
#include "game/social/ui/screen_facebook_scrollable.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/toggle.h"
#include "engine/values/format.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/social/facebook_exchange_data.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/widgets/widget_button.h"
#include "game/util/sorting_helper.h"

#include <algorithm>

namespace game {

using hadrix::QVFacebookManager;

static constexpr const char* REQUEST_TITLE = "Tallowick";

void ScreenFacebookScrollable::on_show_start()
{
	ScreenScrollable::on_show_start();
	Entries entries = build_data();
	// Descending, so the entries with the highest sort order come first.
	SortingHelper::sort(entries, SortType::SortOrder, /*ascending=*/false);
	if (m_scroll_view_layout) m_scroll_view_layout->rebuild(entries);
	// Has to follow the rebuild, because it reads the entries back from the list.
	refresh_buttons();
	UIHelper::set_displayed(m_display_pending, false);
	UIHelper::set_displayed(m_label_empty, entries.empty());
	// refresh_buttons leaves the toggle as it was when the list is empty, so it is hidden here.
	UIHelper::set_displayed(m_toggle_select_all, !entries.empty());
}

void ScreenFacebookScrollable::on_dismiss_start()
{
	ScreenScrollable::on_dismiss_start();
	// Drops the outstanding answers, so a routine that waits for the count to reach 0 is not held
	// up.
	m_chunks_pending = 0;
}

void ScreenFacebookScrollable::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen<&ScreenFacebookScrollable::on_app_request_completed_listener>(
	    QVFacebookManager::on_app_request_completed_event);
	listen<&ScreenFacebookScrollable::on_app_request_failed_listener>(
	    QVFacebookManager::on_app_request_failed_event);
}

// ---- Selecting

std::vector<Ptr<FacebookExchangeData>> ScreenFacebookScrollable::exchanges() const
{
	std::vector<Ptr<FacebookExchangeData>> found;
	if (!m_scroll_view_layout) return found;
	// Entries of another type fail the cast and are skipped.
	for (const Entry& entry : m_scroll_view_layout->Data())
		if (const auto exchange = std::dynamic_pointer_cast<FacebookExchangeData>(entry))
			found.push_back(exchange);
	return found;
}

void ScreenFacebookScrollable::on_select_all_click()
{
	const auto entries = exchanges();
	if (entries.empty() || !m_toggle_select_all) return;
	// A toggle without a definite state counts as off.
	const bool is_on = m_toggle_select_all->State().value_or(false);
	for (const auto& entry : entries) entry->IsSelected = is_on;
	if (m_widget_button_accept) m_widget_button_accept->set_IsAvailable(is_on);
	// The flags changed in entries that the list already holds, so a refresh is enough and no
	// rebuild is needed.
	m_scroll_view_layout->refresh();
}

void ScreenFacebookScrollable::refresh_buttons()
{
	const auto entries = exchanges();
	if (entries.empty()) return;
	const auto num_selected = std::ranges::count(entries, true, &FacebookExchangeData::IsSelected);
	if (m_widget_button_accept) m_widget_button_accept->set_IsAvailable(num_selected > 0);
	// With 2 of 5 ticked the accept button is available but the toggle is off; only 5 of 5 turn it
	// on.
	if (m_toggle_select_all) m_toggle_select_all->set(num_selected == std::ssize(entries));
}

// ---- Sending

void ScreenFacebookScrollable::show_pending()
{
	disable_input(this);
	UIHelper::set_displayed(m_display_pending, true);
}

void ScreenFacebookScrollable::append_to_chunks(Chunks& chunks, const std::string& friend_id)
{
	// A chunk is opened only when an id needs it, so none stays empty: 100 ids become chunks of
	// 49, 49 and 2.
	if (chunks.empty() || chunks.back().size() >= CHUNK_SIZE) chunks.emplace_back();
	chunks.back().push_back(friend_id);
}

// A friend may ask for a currency that has no text; its key then stands in for the message.
std::string ScreenFacebookScrollable::build_message(const std::map<CurrencyType, std::string>& keys,
                                                    CurrencyType currency_type)
{
	// The map must hold the currency, because at throws for a missing one.
	const std::string& key = keys.at(currency_type);
	const std::string* const pattern = engine::Texts::find(key);
	const QVFacebookManager::FriendPtr player = QVFacebookManager::CurrentUser();
	// Without a current user the name is filled in as empty text.
	return engine::format(pattern ? *pattern : key, player ? player->FullName : std::string());
}

// Takes its parameters by value, because callers pass temporaries that would be gone after the
// first wait.
engine::Routine ScreenFacebookScrollable::send_chunk_routine(Chunks friends, std::string message,
                                                             std::string app_request_type)
{
	// A copy, because each rebuild below replaces the list's data while position still walks
	// through the full set.
	const Entries entries = m_scroll_view_layout->Data();
	auto position = entries.begin();
	for (const Ids& chunk : friends) {
		for (size_t step = 0; step < CHUNK_SIZE && position != entries.end(); ++step, ++position) {
			// The window starts at position and shrinks near the end. With 60 entries, the first
			// chunk moves it through positions 0 to 48, and the second through 49 to 59, showing
			// 11 entries, then 10, down to 1.
			const auto count = std::min<ptrdiff_t>(CHUNK_SIZE, entries.end() - position);
			m_scroll_view_layout->rebuild(Entries(position, position + count));
			co_await engine::next_frame;
		}
		++m_chunks_pending; // first, because a failure may be reported during the call
		QVFacebookManager::send_app_request(message, REQUEST_TITLE, app_request_type, {}, chunk);
		co_await engine::next_frame;
	}
}

void ScreenFacebookScrollable::on_app_request_completed_listener(const Ids&, const std::string&)
{
	// The guard keeps the count from going below 0 when an answer arrives after a reset.
	if (m_chunks_pending > 0) --m_chunks_pending;
}

void ScreenFacebookScrollable::on_app_request_failed_listener(const std::string&)
{
	// A failure settles a chunk just as an answer does, so a waiting screen can still close.
	if (m_chunks_pending > 0) --m_chunks_pending;
}

} // namespace game
