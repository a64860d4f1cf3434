/*
 * Binds a list row to its entry, draws the achievement's state and claims its reward on a tap. The
 * achievement is read live at every refresh, while the entry keeps the tier count from its
 * creation; the difference between the two decides which stars glow. A claim therefore needs no
 * change to the entry, only another refresh.
 */
#include "game/quests/achievements/widget_scrollable_achievement.h"

#include "engine/content/texts.h"
#include "engine/ui/touch/toggle.h"
#include "engine/values/utf8.h"
#include "game/enums/currency_type.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/quests/achievements/achievement.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/enum_helper.h"

#include <cmath>
#include <utility>

namespace game {

using UIHelper::set_displayed;
using WidgetData = WidgetScrollableAchievement::WidgetData;

static constexpr size_t PROGRESS_LINE_MAX = 16; // characters

// ---- The entry

WidgetData::WidgetData(Ptr<game::Achievement> achievement)
    : Achievement(std::move(achievement)), FirstNewTier(Achievement->TierCurrent())
{}

std::string WidgetData::DisplayName() const { return Achievement->DisplayName(); }
std::string WidgetData::UniqueID() const { return Achievement->UniqueID(); }
int32_t WidgetData::SortOrder() const { return Achievement->SortOrder(); }

// ---- The row

void WidgetScrollableAchievement::populate(const Entry& data)
{
	// An entry of another type casts to null, and the row is then dismissed, with refresh and
	// on_click doing nothing.
	m_data = std::dynamic_pointer_cast<WidgetData>(data);
	if (!m_data) return dismiss();
	UIHelper::set_value(m_label_name, m_data->DisplayName());
	if (m_widget_image) m_widget_image->set_sprite(m_data->Achievement->Sprite());
	show();
}

static std::string get_progress_text(const Achievement& achievement)
{
	const std::string text =
	    achievement.IsComplete()
	        ? engine::Texts::get("LABEL_COMPLETE")
	        : StringHelper::build_progress(achievement.TierProgress(), achievement.TierGoal());
	// A text of 16 characters stays on one line; from 17 on, the space after the slash becomes a
	// line break. The completed label goes through the same test but changes only if it contains a
	// slash and a space.
	return engine::count_characters(text) > PROGRESS_LINE_MAX ? StringHelper::replace(text, "/ ", "/\n")
	                                                          : text;
}

void WidgetScrollableAchievement::refresh()
{
	if (!m_data) return;
	const Achievement& achievement = *m_data->Achievement;
	const bool is_ready = achievement.IsReady();
	const bool is_complete = achievement.IsComplete();
	UIHelper::set_available({m_widget_button_claim}, is_ready);
	set_displayed(m_display_claim, is_ready);
	set_displayed(m_display_complete, is_complete);
	set_displayed(m_display_incomplete, !is_complete);
	// The reward is shown only while the tier is still being worked on: a ready one shows the
	// claim display instead.
	set_displayed(m_display_reward, !is_ready && !is_complete);
	UIHelper::set_value(m_label_goal, achievement.Description());
	UIHelper::set_value(m_label_progress, get_progress_text(achievement));
	UIHelper::set_value(m_labels_reward_amount, achievement.NextRewardAmount());
	refresh_stars();
}

void WidgetScrollableAchievement::refresh_stars()
{
	const size_t num_claimed = size_t(m_data->Achievement->TierCurrent());
	for (size_t i = 0; i < m_stars.size(); ++i)
		if (m_stars[i]) m_stars[i]->toggle(i < num_claimed);
	// Stars count from 0. With 1 tier claimed when the entry was made and 3 now, stars 0 to 2 are
	// on and glows 1 and 2 are shown.
	for (size_t i = 0; i < m_star_glows.size(); ++i)
		set_displayed(m_star_glows[i], i >= size_t(m_data->FirstNewTier) && i < num_claimed);
}

void WidgetScrollableAchievement::on_click()
{
	if (!m_data || !m_data->Achievement->IsReady()) return;
	const Ptr<Achievement> achievement = m_data->Achievement;
	// The fly-off starts before the claim because it needs the amount of the reward being claimed,
	// and claiming moves the achievement on. The fraction is cut off, so 12.7 flies as 12.
	FlyoffManager::show_flyoffs(this, CurrencyType::Premium, std::trunc(achievement->NextRewardAmount()),
	                            m_display_reward, /*show_text=*/true, /*add_duration_text=*/false);
	achievement->claim();
	wait_to_refresh_end_of_frame();
}

} // namespace game
