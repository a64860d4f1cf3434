#include "game/tutorials/tutorial_toast.h"

#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toast_base.h"
#include "game/hud/toasts/toaster.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool TutorialToast::is_toast_ready(std::string_view toast_type)
{
	return HUD::Toaster() && !TutorialManager::is_ui_busy() && ScreenManager::is_home_idle() &&
	       HUD::Toaster()->is_idle(toast_type);
}

ToastBase* TutorialToast::get_toast() const
{
	return HUD::Toaster() ? HUD::Toaster()->get(ToastType()) : nullptr;
}

engine::SceneObject* TutorialToast::get_target_transform() { return SceneNode(get_toast()).get(); }

void TutorialToast::on_show_start()
{
	TutorialInteraction::on_show_start();
	if (HUD::Toaster()) HUD::Toaster()->set_to_ultra_priority(ToastType());
}

void TutorialToast::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ToastBase::on_toast_click_event);
	dismiss_on(ToastBase::on_toast_tweens_dismiss_event);
}

void TutorialToast::on_frame(float /*delta*/)
{
	if (ToastBase* const toast = get_toast(); toast && !toast->is_relevant())
		dismiss(UISource::TutorialListener);
}

} // namespace game
