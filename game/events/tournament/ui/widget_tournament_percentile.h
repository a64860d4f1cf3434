// The medal of one of the three best percentile buckets.
#pragma once

#include "game/enums/percentile.h"
#include "game/ui/base/widget_base.h"

namespace game {

class WidgetTournamentPercentile : public WidgetBase {
	COMPONENT(WidgetTournamentPercentile, WidgetBase)
	FIELDS(m_display_top_one, m_display_top_two, m_display_top_three)

	void populate(Percentile percentile); // any other bucket shows no medal

private:
	engine::Ref<engine::SceneObject> m_display_top_one;
	engine::Ref<engine::SceneObject> m_display_top_two;
	engine::Ref<engine::SceneObject> m_display_top_three;
};

} // namespace game
