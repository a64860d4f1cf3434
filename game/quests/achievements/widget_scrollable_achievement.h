// The list row of one achievement.
#pragma once

#include "game/ui/base/widget_data_base.h"
#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

#include <string>

namespace engine {
class UISpriteToggle;
}

namespace game {

class Achievement;
class WidgetImage;

// Shows the next tier's goal and reward, and a star for each claimed tier. The stars won since the list was
// built glow.
class WidgetScrollableAchievement : public WidgetScrollable {
	COMPONENT(WidgetScrollableAchievement, WidgetScrollable)
	FIELDS(m_widget_button_claim, m_display_incomplete, m_display_complete, m_display_claim, m_display_reward,
	       m_widget_image, m_label_name, m_label_goal, m_label_progress, m_labels_reward_amount, m_stars,
	       m_star_glows)
	ACTIONS(on_click, on_claim_click)

	struct WidgetData : WidgetDataBase {
		explicit WidgetData(Ptr<game::Achievement> achievement);
		std::string DisplayName() const;
		std::string UniqueID() const;
		int32_t SortOrder() const override;

		Ptr<game::Achievement> Achievement;
		int32_t FirstNewTier; // the tiers claimed when this entry was made
	};

	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override; // anything but a WidgetData dismisses the row
	void refresh() override;
	void on_click();                      // claims the next tier
	void on_claim_click() { on_click(); } // for a WidgetButton, whose own on_click hides the one above

private:
	using Display = engine::Ref<engine::SceneObject>;
	void refresh_stars();

	engine::Ref<WidgetButton> m_widget_button_claim;
	Display m_display_incomplete;
	Display m_display_complete;
	Display m_display_claim;
	Display m_display_reward;
	engine::Ref<WidgetImage> m_widget_image;
	Label m_label_name;
	Label m_label_goal;
	Label m_label_progress;
	Labels m_labels_reward_amount;
	List<engine::UISpriteToggle> m_stars;
	List<engine::SceneObject> m_star_glows;
	Ptr<WidgetData> m_data;
};

} // namespace game
