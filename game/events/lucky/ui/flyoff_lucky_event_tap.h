// A balloon that rises over the habitat during a profit event and pays when it is tapped.
#pragma once

#include "game/enums/visual_effect_type.h"
#include "game/hud/flyoffs/flyoff_base.h"

#include <vector>

namespace game {

// The template's path is a list of offsets from the start given in the options.
class FlyoffLuckyEventTap : public FlyoffBase {
	COMPONENT(FlyoffLuckyEventTap, FlyoffBase)
	FIELDS(m_flyoff_origin, m_sound_effects, m_balloons, m_visual_effects)
	ACTIONS(on_click)

	using FlyoffBase::play;
	void play(const Options& options) override;
	void toggle_random_balloon();
	void on_click();

protected:
	void on_enable() override;

private:
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	std::vector<SoundType> m_sound_effects;
	std::vector<engine::Ref<engine::SceneObject>> m_balloons;
	std::vector<VisualEffectType> m_visual_effects; // one for each balloon

	size_t m_balloon_index = 0;
	double m_interaction_coefficient = 0; // seconds of profit; kept, as the event may end during the flight
	bool m_is_popped = false;
};

} // namespace game
