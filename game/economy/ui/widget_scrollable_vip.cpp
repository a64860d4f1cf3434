/*
 * Builds the texts of a VIP level and displays them in a row. WidgetData composes its name and
 * description once, on construction; populate() takes such an entry, compares its level with the
 * player's and sets the displays, stars and labels before showing the row.
 */
#include "game/economy/ui/widget_scrollable_vip.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/layout_container.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"

namespace game {

using engine::Texts;

// Joins the benefits in the order of the checks below, leaving out those that are 0. A level with
// no premium bonus but 3 keys starts with the key line, without a blank line before it.
static std::string build_description(int32_t level)
{
	std::string text;
	const auto add = [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; };
	const auto percent = [](double fraction) { return StringHelper::build_percent(fraction, /*sign=*/0); };
	if (const double premium = VIPManager::get_coefficient_currency_premium(level); premium > 0)
		add(Texts::format("DESCRIPTION_VIP_LEVEL_CURRENCY_PREMIUM", {percent(premium)}));
	if (const int32_t keys = VIPManager::get_num_reward_keys(level); keys > 0)
		add(Texts::format("DESCRIPTION_VIP_LEVEL_NUM_REWARD_KEY",
		                  {StringHelper::build_string(CurrencyType::RewardKey, keys, /*sign=*/0)}));
	if (const double offline = VIPManager::get_coefficient_offline_profit(level); offline > 0)
		add(Texts::format("DESCRIPTION_VIP_LEVEL_OFFLINE_PROFIT", {percent(offline)}));
	if (const double seconds = VIPManager::get_seconds_lucky_event(level); seconds > 0)
		add(Texts::format("DESCRIPTION_VIP_LEVEL_LUCKY_EVENT", {seconds}));
	if (level == VIPManager::MaxLevel()) add(Texts::get("DESCRIPTION_VIP_INFINITE_TIME"));
	return text;
}

WidgetScrollableVIP::WidgetData::WidgetData(int32_t level)
    : m_display_name(Texts::format("LABEL_LEVEL_X", {std::to_string(level)})),
      m_description(build_description(level))
{
	// The level is kept only as the sort order, which Level() reads back, so changing one changes
	// the other.
	WidgetDataBase::set_SortOrder(level);
}

void WidgetScrollableVIP::populate(const Entry& data)
{
	m_data = std::dynamic_pointer_cast<WidgetData>(data);
	if (!m_data) return dismiss();

	const int32_t level = m_data->Level();
	// With the player at level 3, row 4 shows as locked, row 3 as unlocked and row 2 as neither.
	UIHelper::set_displayed(m_display_locked, VIPManager::Level() < level);
	UIHelper::set_displayed(m_display_unlocked, VIPManager::Level() == level);
	// Backgrounds are picked by exact level, stars add up: level 3 shows only the background at
	// index 2, but the stars at indices 0 to 2.
	for (size_t i = 0; i < m_displays_background.size(); ++i)
		UIHelper::set_displayed(m_displays_background[i], int32_t(i) + 1 == level);
	for (size_t i = 0; i < m_displays_star.size(); ++i)
		UIHelper::set_displayed(m_displays_star[i], int32_t(i) < level);
	// Has to follow the star loop, since the layout depends on which stars are displayed.
	UIHelper::reposition(m_grid_stars);
	update_unlock_text(level);
	UIHelper::set_value(m_label_level, m_data->DisplayName());
	UIHelper::set_value(m_label_description, m_data->Description());
	show();
}

// Every branch writes the label, so a row populated again keeps no text from its previous level.
void WidgetScrollableVIP::update_unlock_text(int32_t level)
{
	if (level == 1)
		UIHelper::set_loc(m_label_unlock, "PHRASE_VIP_UNLOCK_WITH_PURCHASE");
	else if (level > VIPManager::MaxLevel())
		UIHelper::set_value(m_label_unlock, std::string());
	else
		UIHelper::set_loc(m_label_unlock, "PHRASE_VIP_UNLOCK_POINTS",
		                  double(VIPManager::get_required_points(level)));
}

} // namespace game
