#include "game/ui/helpers/ui_helper_fading.h"

#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"

namespace game {

// A class of its own, so that fade() never takes over an authored tween.
class TweenFade : public engine::TweenValues {
	COMPONENT(TweenFade, engine::TweenValues)
};

void UIHelper::fade(SceneNode node, float alpha, float duration, float delay)
{
	const engine::Ref<engine::UIWidget> widget = node ? node->get<engine::UIWidget>() : nullptr;
	if (!widget) return;
	engine::Ref<TweenFade> tween = node->get<TweenFade>();
	if (duration <= 0) {
		if (tween) tween->stop();
		return widget->set_alpha(alpha);
	}
	if (!tween) tween = &node->add<TweenFade>();
	tween->set_duration(duration);
	tween->set_delay(delay);
	tween->set_alpha(widget->alpha(), alpha);
	tween->play();
}

} // namespace game
