#include "game/tutorials/chains/tutorial_welcome_back.h"

#include "game/app/main.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/text/timer_texts.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

static const TutorialSteps<TutorialWelcomeBack_00, TutorialWelcomeBack_01> s_steps;

static bool is_later_session() { return !Main::IsFirstSession(); }

void TutorialWelcomeBack_00::register_step()
{
	TutorialTrigger<Self>::on_class<PopupWelcomeBack, &is_later_session>(PopupBase::on_popup_show_event);
}

engine::SceneObject* TutorialWelcomeBack_00::get_target_transform()
{
	const PopupWelcomeBack* const popup = PopupManager::get<PopupWelcomeBack>();
	return popup ? popup->TransformLabelProfit() : nullptr;
}

void TutorialWelcomeBack_01::register_step() { TutorialTrigger<Self>::after<TutorialWelcomeBack_00>(); }

void TutorialWelcomeBack_01::on_show_start()
{
	TutorialInteraction::on_show_start();
	UIHelper::set_loc(m_label_time_cap, "TUTORIAL_WELCOME_BACK_01",
	                  {StringHelper::build_timer(ProfitManager::OfflineSecondsCap())});
}

engine::SceneObject* TutorialWelcomeBack_01::get_target_transform()
{
	PopupWelcomeBack* const popup = PopupManager::get<PopupWelcomeBack>();
	if (!popup) return nullptr;
	engine::SceneObject* const claim = popup->TransformButtonClaim();
	return claim ? claim->parent() : popup->TransformButtonDismiss(); // With the offer to double, if any.
}

void TutorialWelcomeBack_01::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(PopupBase::on_popup_dismiss_event);
}

} // namespace game
