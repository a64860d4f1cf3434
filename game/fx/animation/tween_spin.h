// A tween that keeps its object turning.
#pragma once

#include "engine/motion/tween.h"

namespace game {

// The tween's factor sets the speed: at 1 the object turns once per duration. For a steady spin:
//	<box class="TweenSpin" style="Loop" curve="0:1 1:1" duration="8" plays_by_itself="true">
class TweenSpin : public engine::Tween {
	COMPONENT(TweenSpin, engine::Tween)
	FIELDS(m_clockwise)

	void ResetToBeginning() override;
	void OnUpdate(float factor, bool is_finished) override;

private:
	bool m_clockwise = false;
};

} // namespace game
