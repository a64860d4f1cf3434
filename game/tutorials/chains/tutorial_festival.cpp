/*
 * Guides the player through the festival: first to its button in the bottom bar, later from a
 * reward toast to the first objective whose reward can be claimed. The first step uses a listener
 * of its own, because it also clears the pending state popup, while the reward steps pair events
 * with condition functions. The last step relies on the data and the widgets having the same
 * order: the condition tests the first objective in the data, and the target is the first widget
 * by name.
 */
#include "game/tutorials/chains/tutorial_festival.h"

#include "framework/runtime/scene/component_extensions.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/quests/objectives/widget_scrollable_meta_objective.h"
#include "game/rewards/reward_base.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialFestival_00, TutorialFestivalReward_00, TutorialFestivalReward_01> s_steps;

// ---- The tab

static void on_festival_listener()
{
	if (FestivalManager::FeatureState() != FeatureState::Active) return;
	// This comes before the checks for a busy player, so the popup is no longer pending even if
	// the step has to wait for a later heartbeat.
	PopupFestivalState::set_IsPending(false);
	if (TutorialManager::is_ui_busy() || !ScreenManager::is_home_idle()) return;
	// Two events lead to this listener, so it unsubscribes as it shows the step, and the next
	// heartbeat does not show it again.
	TutorialTrigger<TutorialFestival_00>::unsubscribe_and_show();
}

void TutorialFestival_00::register_step()
{
	if (TutorialManager::is_complete<Self>()) return;
	TutorialTrigger<Self>::listen<&on_festival_listener>(FestivalManager::on_festival_state_changed_event);
	TutorialTrigger<Self>::listen<&on_festival_listener>(TutorialManager::on_tutorial_heartbeat_event);
}

engine::SceneObject* TutorialFestival_00::get_target_transform()
{
	return HUD::Bottom()->TransformButtonFestival();
}

void TutorialFestival_00::add_listeners()
{
	TutorialInteraction::add_listeners();
	// A popup or a screen that opens would cover the button or replace the place it belongs to, so
	// either ends the step.
	dismiss_on(PopupBase::on_popup_show_event);
	dismiss_on(ScreenBase::on_screen_show_event);
}

// ---- The toast

static bool is_toast_due()
{
	return FestivalManager::IsUnlocked() && FestivalManager::NumRewardsReady() != 0 &&
	       TutorialToast::is_toast_ready(ToastFestivalReward::CLASS_NAME);
}

void TutorialFestivalReward_00::register_step()
{
	TutorialTrigger<Self>::on_class<ToastFestivalReward, &is_toast_due>(
	    ToastBase::on_toast_tweens_show_event);
	// The heartbeat catches a toast that was already showing when a reward became ready or the
	// feature was unlocked.
	TutorialTrigger<Self>::on<&is_toast_due>(TutorialManager::on_tutorial_heartbeat_event);
}

std::string_view TutorialFestivalReward_00::ToastType() const { return ToastFestivalReward::CLASS_NAME; }

void TutorialFestivalReward_00::add_listeners()
{
	TutorialToast::add_listeners();
	dismiss_on(ScreenBase::on_screen_show_event);
}

// ---- The objective

static bool is_objective_due()
{
	// The count covers the whole festival, so it only rules out the case without rewards; the
	// objective itself is tested below.
	if (FestivalManager::NumRewardsReady() == 0 || !ScreenManager::is_active<ScreenFestivalObjectives>())
		return false;
	const auto& tracks = FestivalManager::get_meta_objectives();
	const Ptr<MetaObjective> track = tracks.empty() ? nullptr : tracks.front();
	// Only the first objective of the first track counts. A reward that is ready further down does
	// not start the step, because get_target_transform would still point at the first one.
	return track && !track->Objectives().empty() && track->is_reward_ready(track->Objectives().front());
}

void TutorialFestivalReward_01::register_step()
{
	TutorialTrigger<Self>::on_class<ScreenFestivalObjectives, &is_objective_due>(
	    ScreenBase::on_screen_show_event);
	// This covers a player who is already on the objectives screen when the toast step ends; the
	// trigger above covers a later visit.
	TutorialTrigger<Self>::after<TutorialFestivalReward_00, &is_objective_due>();
}

// Returns the first by object name of the active components below the parent, or null.
template<class T> static T* get_first(engine::Component* parent)
{
	// Passing null through lets calls be nested: if the screen or the track is missing, the result
	// is simply null.
	if (!parent) return nullptr;
	const auto sorted = hadrix::ComponentExtensions::get_sorted_component_list<T>(&parent->object());
	return sorted.empty() ? nullptr : sorted.front();
}

engine::SceneObject* TutorialFestivalReward_01::get_target_transform()
{
	// The search goes from the screen to its first track and then to the first objective inside
	// that track. Object names decide the order, so they must sort in the order of the tracks and
	// objectives in the data.
	auto* const track =
	    get_first<WidgetScrollableMetaObjective>(ScreenManager::get<ScreenFestivalObjectives>());
	return SceneNode(get_first<WidgetObjective>(track)).get();
}

void TutorialFestivalReward_01::add_listeners()
{
	TutorialInteraction::add_listeners();
	// The step waits for a reward to be claimed, which is the action it teaches.
	dismiss_on(RewardBase::on_reward_claimed_event);
}

} // namespace game
