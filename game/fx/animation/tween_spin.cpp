#include "game/fx/animation/tween_spin.h"

#include "engine/core/loop.h"

namespace game {

void TweenSpin::ResetToBeginning()
{
	Tween::ResetToBeginning();
	object().set_rotation({});
}

void TweenSpin::OnUpdate(float factor, bool is_finished)
{
	if (is_finished) return;
	const float speed =
	    (m_clockwise ? -360.f : 360.f) / (duration() > 0 ? duration() : 1); // degrees a second
	const float turn = engine::Loop::current().time().delta * speed * factor;
	object().set_euler(object().euler() + engine::Vec3{0, 0, turn});
}

} // namespace game
