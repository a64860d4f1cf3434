// A badge with the artwork of one lineage.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

// Has display objects for each lineage and activates those of one. Dismissing only deactivates these; the
// widget itself stays active.
class WidgetLineageDisplay : public WidgetBase {
	COMPONENT(WidgetLineageDisplay, WidgetBase)
	FIELDS(m_displays, m_is_hidden_until_unlocked)

	class LineageDisplay : public engine::Record {
		RECORD(LineageDisplay, engine::Record)
		FIELDS(m_lineage_type, m_displays)

		game::LineageType LineageType() const { return m_lineage_type; }
		const List<engine::SceneObject>& Displays() const { return m_displays; }

	private:
		game::LineageType m_lineage_type = game::LineageType::Invalid;
		List<engine::SceneObject> m_displays;
	};

	using WidgetBase::show; // Shows the active lineage.
	void show(LineageType lineage_type);

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;

private:
	void apply(LineageType lineage_type);
	void on_bundle_loaded_listener() { show(/*is_tween_skipped=*/true); }

	std::vector<LineageDisplay> m_displays;
	bool m_is_hidden_until_unlocked = false;
};

} // namespace game
