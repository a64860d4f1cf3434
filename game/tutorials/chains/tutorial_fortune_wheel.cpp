#include "game/tutorials/chains/tutorial_fortune_wheel.h"

#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/rewards/wheel/toast_fortune_wheel.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialFortuneWheel_00, TutorialFortuneWheel_01, TutorialFortuneWheel_02> s_steps;

static bool has_token() { return CurrencyManager::has_amount(CurrencyType::TokenFortuneWheel, 1); }
static bool has_spun() { return Statistics::get_num_spent(CurrencyType::TokenFortuneWheel) > 0; }

static bool is_at_wheel()
{
	return !TutorialManager::is_any_active() && ScreenManager::is_active<ScreenFortuneWheel>();
}

// ---- The toast

static bool is_toast_due()
{
	return FortuneWheelManager::IsUnlocked() && has_token() &&
	       TutorialToast::is_toast_ready(ToastFortuneWheel::CLASS_NAME);
}

void TutorialFortuneWheel_00::register_step()
{
	if (TutorialManager::is_complete<Self, TutorialFortuneWheel_02>()) return;
	TutorialTrigger<Self>::on_class<ToastFortuneWheel, &is_toast_due>(ToastBase::on_toast_tweens_show_event);
	TutorialTrigger<Self>::on<&is_toast_due>(TutorialManager::on_tutorial_heartbeat_event);
}

bool TutorialFortuneWheel_00::is_feature_used() { return has_spun(); }
std::string_view TutorialFortuneWheel_00::ToastType() const { return ToastFortuneWheel::CLASS_NAME; }

void TutorialFortuneWheel_00::add_listeners()
{
	TutorialToast::add_listeners();
	dismiss_on(ScreenBase::on_screen_show_event);
}

// ---- The spin

static bool is_spin_due() { return is_at_wheel() && has_token(); }

void TutorialFortuneWheel_01::register_step()
{
	TutorialTrigger<Self>::on_class<ScreenFortuneWheel, &is_spin_due>(ScreenBase::on_screen_show_event);
	TutorialTrigger<Self>::after<TutorialFortuneWheel_00, &is_spin_due>();
}

bool TutorialFortuneWheel_01::is_feature_used() { return has_spun(); }

engine::SceneObject* TutorialFortuneWheel_01::get_target_transform()
{
	const ScreenFortuneWheel* const screen = ScreenManager::get<ScreenFortuneWheel>();
	return screen ? screen->TransformButtonSpin() : nullptr;
}

void TutorialFortuneWheel_01::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ScreenFortuneWheel::on_screen_fortune_wheel_spin_start_event);
}

// ---- The video

static bool is_video_due() { return is_at_wheel() && FortuneWheelManager::IsIncentAvailable(); }

void TutorialFortuneWheel_02::register_step()
{
	TutorialTrigger<Self>::on<&is_video_due>(ScreenFortuneWheel::on_screen_fortune_wheel_spin_complete_event);
}

engine::SceneObject* TutorialFortuneWheel_02::get_target_transform()
{
	const ScreenFortuneWheel* const screen = ScreenManager::get<ScreenFortuneWheel>();
	return screen ? screen->DisplayVideoTransform() : nullptr;
}

void TutorialFortuneWheel_02::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(PopupBase::on_popup_show_event);
	dismiss_on(PopupBase::on_popup_dismiss_event);
	dismiss_on(ScreenBase::on_screen_show_event);
	dismiss_on(ScreenBase::on_screen_dismiss_event);
	dismiss_on(UIBase::on_watch_video_click_event);
}

} // namespace game
