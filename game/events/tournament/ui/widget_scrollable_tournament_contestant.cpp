/*
 * Fills one row of the leaderboard from a contestant. populate() sets the marks, the name and the
 * portrait, while refresh() writes the profit and the percentile. A default portrait stands in at
 * once, and a coroutine replaces it when a friend's picture has loaded. The arrows come from
 * values in TournamentManager, so a row has to be populated before those are cached as the
 * previous ones.
 */
#include "game/events/tournament/ui/widget_scrollable_tournament_contestant.h"

#include "engine/ui/label.h"
#include "engine/ui/texture.h"
#include "framework/accounts/user_ids.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/events/tournament/tournament_contestant.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_tones.h"

namespace game {

using hadrix::UserIDs;
using hadrix::UserIDType;
using UIHelper::set_displayed;

// Relies on the enum running from the best bucket to the worst, and on testing in that order.
// TopTen fails the first test and passes the second, which gives orange; a bucket beyond TopFifty
// gets slate.
static std::string_view get_tone(Percentile percentile)
{
	if (percentile <= Percentile::TopThree) return "pink";
	if (percentile <= Percentile::TopTen) return "orange";
	if (percentile <= Percentile::TopTwentyFive) return "blue";
	return percentile <= Percentile::TopFifty ? "green" : "slate";
}

WidgetScrollable::Entry WidgetScrollableTournamentContestant::Data() const { return m_contestant; }

void WidgetScrollableTournamentContestant::populate(const Entry& data)
{
	// The cast gives null for an entry of another type as well as for a null entry, and in both
	// cases the row dismisses itself.
	m_contestant = std::dynamic_pointer_cast<TournamentContestant>(data);
	if (!m_contestant) return dismiss();
	show_own_marks();
	if (m_label_display_name) m_label_display_name->set_supports_encoding(false); // a player wrote the name
	UIHelper::set_value(m_label_display_name, m_contestant->DisplayName());
	pick_default_portrait();
	load_picture();
	show();
}

void WidgetScrollableTournamentContestant::refresh()
{
	if (!m_contestant) return;
	UIHelper::set_profit_per_second(m_label_profit_per_second, LineageManager::ActiveCurrencySoft(),
	                                m_contestant->ProfitPerSecond(), /*sign=*/0);
	UIHelper::set_value(m_label_percentile, TournamentReward::get_display_name(m_contestant->Percentile()));
	if (m_label_percentile)
		UIHelper::set_tone(&m_label_percentile->object(), get_tone(m_contestant->Percentile()));
}

void WidgetScrollableTournamentContestant::show_own_marks()
{
	using Manager = TournamentManager;
	// The contestant's UniqueID is compared with the end of the player's ID, so an ID that ends in
	// 7f3a matches 7f3a. Another player's ID could have the same ending, which is why the name
	// must match too.
	const bool is_own = UserIDs::get_user_id(UserIDType::PlayerID).ends_with(m_contestant->UniqueID()) &&
	                    m_contestant->DisplayName() == UserIDs::get_user_id(UserIDType::Username);
	const bool has_score = is_own && m_contestant->ProfitPerSecond() > 0;
	// Lower is better for both values, so a friend index that goes from 3 to 1 is a rise. A rise
	// in either ranking hides a fall in the other, so the two arrows never show together.
	const bool has_risen = Manager::FriendIndex() < Manager::PreviousFriendIndex() ||
	                       Manager::Percentile() < Manager::PreviousPercentile();
	const bool has_fallen = Manager::FriendIndex() > Manager::PreviousFriendIndex() ||
	                        Manager::Percentile() > Manager::PreviousPercentile();
	set_displayed(m_sprite_highlight, is_own);
	set_displayed(m_sprite_delta_up, has_score && has_risen);
	set_displayed(m_sprite_delta_down, has_score && !has_risen && has_fallen);
}

// ---- The portrait

void WidgetScrollableTournamentContestant::pick_default_portrait()
{
	// An empty list must stop here, because the remainder below would divide by zero.
	if (!m_texture_portrait_default || m_default_portraits.empty()) return;
	size_t sum = 0;
	// The name picks the portrait, so a contestant keeps the same one from visit to visit. With
	// four portraits, "Bo" gives 66 + 111 = 177 and 177 % 4 = 1, the second. The cast keeps bytes
	// above 127 from counting as negative where char is signed.
	for (const char byte : m_contestant->DisplayName()) sum += uint8_t(byte);
	m_texture_portrait_default->set_texture(m_default_portraits[sum % m_default_portraits.size()]);
}

void WidgetScrollableTournamentContestant::load_picture()
{
	// Rows can be populated again. A routine still waiting for the former contestant's picture
	// would otherwise put it over the new one.
	m_coroutine_picture.stop();
	if (!m_texture_portrait_default || !m_texture_portrait_friend) return;
	show_portrait(/*is_friend=*/false);
	if (m_contestant && m_contestant->Friend() && object().active_in_hierarchy())
		start_coroutine(picture_routine(), m_coroutine_picture);
}

engine::Routine WidgetScrollableTournamentContestant::picture_routine()
{
	// The local pointer keeps the friend alive across the waits, even if populate() has replaced
	// or cleared m_contestant in the meantime.
	const Ptr<hadrix::QVFacebookFriend> social_friend = m_contestant->Friend();
	if (!social_friend->PictureLoaded()) hadrix::QVFacebookManager::load_friend_picture(social_friend);
	while (!social_friend->PictureLoaded()) co_await engine::next_frame;
	// The result of set_texture() decides which portrait shows: if it is false, the default one
	// stays.
	show_portrait(/*is_friend=*/m_texture_portrait_friend->set_texture(social_friend->Picture()));
}

void WidgetScrollableTournamentContestant::show_portrait(bool is_friend)
{
	set_displayed(m_texture_portrait_default, !is_friend);
	set_displayed(m_texture_portrait_friend, is_friend);
}

} // namespace game
