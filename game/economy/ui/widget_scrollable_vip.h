// One row of the VIP screen: a level and its benefits.
#pragma once

#include "game/ui/base/widget_data_base.h"
#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UILayoutContainer;
}

namespace game {

class WidgetScrollableVIP : public WidgetScrollable {
	COMPONENT(WidgetScrollableVIP, WidgetScrollable)
	FIELDS(m_grid_stars, m_label_description, m_label_level, m_label_unlock, m_display_locked,
	       m_display_unlocked, m_displays_background, m_displays_star)

	class WidgetData : public WidgetDataBase {
	public:
		explicit WidgetData(int32_t level);
		int32_t Level() const { return SortOrder(); }
		const std::string& DisplayName() const { return m_display_name; }
		const std::string& Description() const { return m_description; } // one benefit a line

	private:
		std::string m_display_name;
		std::string m_description;
	};

	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override; // Any other kind of entry dismisses the row.

private:
	void update_unlock_text(int32_t level);

	engine::Ref<engine::UILayoutContainer> m_grid_stars;
	Label m_label_description;
	Label m_label_level;
	Label m_label_unlock;
	engine::Ref<engine::SceneObject> m_display_locked;   // for a level above the player's
	engine::Ref<engine::SceneObject> m_display_unlocked; // for the player's level
	List<engine::SceneObject> m_displays_background;     // one for each level from 1
	List<engine::SceneObject> m_displays_star;
	Ptr<WidgetData> m_data;
};

} // namespace game
