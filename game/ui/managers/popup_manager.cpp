#include "game/ui/managers/popup_manager.h"

#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/screens/screen_map.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_confirmation.h"

#include <algorithm>

namespace game {

void PopupManager::setup()
{
	add_listeners();
	PopupBase::register_on_show(&on_popup_show_start);
}

// ---- Showing

PopupBase* PopupManager::instantiate_popup(std::string_view class_name)
{
	if (!Data() || !Data()->m_popups_root) return nullptr;
	auto* const popup = dynamic_cast<PopupBase*>(
	    UITemplateManager::instantiate(class_name, *Data()->m_popups_root, /*is_singleton=*/true));
	if (!popup) return nullptr;
	UIHelper::set_parent(popup, Data()->m_popups_root, /*reset_locals=*/true);
	s_popups[std::string(class_name)] = popup;
	return popup;
}

void PopupManager::show(std::string_view class_name, const Arguments& arguments)
{
	const auto at = s_popups.find(class_name);
	PopupBase* popup = at == s_popups.end() ? nullptr : at->second.get();
	if (!popup) popup = instantiate_popup(class_name);
	if (popup) popup->show(arguments);
}

// ---- The stack

PopupBase* PopupManager::top() { return s_popup_stack.empty() ? nullptr : s_popup_stack.back().get(); }

void PopupManager::on_popup_show_start(PopupBase& popup)
{
	if (top() && top() != &popup) top()->tombstone();
	std::erase(s_popup_stack, engine::Ref(&popup));
	s_popup_stack.emplace_back(&popup);
	if (popup.is_a(PopupNotEnoughCurrencyPremium::CLASS_NAME))
		ProductManager::set_not_enough_currency_viewed(CurrencyType::Premium);
	else if (popup.is_a(PopupNotEnoughCurrencySoft::CLASS_NAME))
		ProductManager::set_not_enough_currency_viewed(CurrencyType::Soft);
	LuckyEventManager::pause_active_time_event();
	engine::Input::current().cancel(); // The popup covers whatever the player holds.
}

void PopupManager::on_popup_dismiss_listener(PopupBase* popup)
{
	LuckyEventManager::unpause_active_time_event();
	// dismiss_active() has taken its popup off the stack already, but the one beneath still has to return.
	const bool was_stacked = std::erase(s_popup_stack, engine::Ref(popup));
	if (top() && top()->IsTombstoned() && !ScreenManager::IsInstantiating())
		resurrect_top();
	else if (was_stacked)
		show_pending_popups(UISource::PopupManagerPending);
	if (!was_stacked) return;

	auto* const confirmation = dynamic_cast<PopupConfirmation*>(popup);
	if (confirmation && confirmation->DismissOnConfirm() &&
	    confirmation->DecisionState() == PopupConfirmation::State::Confirmed)
		confirmation->invoke_callback();
}

void PopupManager::resurrect_top()
{
	if (top()) top()->resurrect(UISource::PopupManagerResurrect);
}

void PopupManager::dismiss_all(const std::function<void()>& on_complete)
{
	while (!s_popup_stack.empty()) {
		const engine::Ref<PopupBase> popup = s_popup_stack.back();
		s_popup_stack.pop_back();
		if (popup) popup->dismiss(UISource::PopupManagerDismissAll);
	}
	if (on_complete) on_complete();
}

bool PopupManager::dismiss_active()
{
	if (s_popup_stack.empty()) return false;
	const engine::Ref<PopupBase> popup = s_popup_stack.back();
	s_popup_stack.pop_back();
	if (popup) popup->dismiss(UISource::PopupManager);
	return true;
}

bool PopupManager::navigate_backwards() { return !top() || top()->navigate_backwards(); }

bool PopupManager::toggle_input_top_popup(engine::Component* requester, bool is_enabled)
{
	if (!top()) return false;
	is_enabled ? top()->enable_input(requester) : top()->disable_input(requester);
	return true;
}

void PopupManager::validate_disable_input_requests()
{
	if (top()) top()->validate_disable_input_requests();
}

// ---- What waits for a free moment

void PopupManager::queue_pending_popups(UISource source, double delay)
{
	// Closing the program releases the input locks that routines still hold, after this manager has stopped.
	if (engine::Loop::current().is_quitting()) return;
	s_pending_source = source;
	wait_to_call(&on_wait_to_show_pending_popups, s_wait_to_show, delay);
	on_popups_queued_event();
}

void PopupManager::on_wait_to_show_pending_popups()
{
	if (InputHandler::is_touching()) return queue_pending_popups(s_pending_source, 0.1);
	if (!show_pending_popups(s_pending_source)) queue_pending_popups(s_pending_source, 1);
}

void PopupManager::queue_reward(const std::shared_ptr<RewardBase>& reward, bool is_animated, UISource source)
{
	if (!reward) return;
	PopupReward::queue(reward, is_animated);
	queue_pending_popups(source, 0.1);
}

bool PopupManager::is_player_busy()
{
	return !Main::IsGameInitialized() || Main::IsPaused() || ScreenMap::IsLoading() ||
	       UIManager::IsIncentPending() || IncentivizeManager::IsVideoPlaying() ||
	       UIManager::IsInputLocked() || UIManager::IsPurchasePending() ||
	       ScreenManager::is_reward_pending() || ScreenManager::is_any_transitioning() ||
	       TutorialManager::is_any_active() || is_any_active() || is_any_transitioning() ||
	       !HUD::is_visible();
}

bool PopupManager::show_pending_popups(UISource source)
{
	if (is_player_busy()) return false;
	if (PendingPopups::show_first(PendingPopups::Anytime, source)) return true;
	if (!ScreenManager::is_home_idle()) return false;
	if (PendingPopups::show_first(PendingPopups::HomeScreen, source)) return true;
	if (HUD::IsBoardBusy()) return false;
	PendingPopups::show_first(PendingPopups::CalmBoard, source);
	return true;
}

// ---- Questions

static bool is_there(const engine::Ref<PopupBase>& popup)
{
	return popup && popup->object().active_in_hierarchy() && !popup->IsDismissInProgress();
}

PopupBase* PopupManager::get(std::string_view class_name)
{
	for (const auto& popup : s_popup_stack)
		if (is_there(popup) && popup->is_a(class_name)) return popup.get();
	return nullptr;
}

bool PopupManager::is_active(std::string_view class_name)
{
	return std::ranges::any_of(s_popup_stack, [&](const auto& popup) {
		return is_there(popup) && popup->class_name() == class_name;
	});
}

PopupBase* PopupManager::get_active() { return top() && !top()->IsTombstoned() ? top() : nullptr; }

bool PopupManager::is_any_active(bool include_tombstone)
{
	return std::ranges::any_of(s_popup_stack, [&](const auto& popup) {
		return is_there(popup) ||
		       (include_tombstone && popup && popup->IsTombstoned() && !popup->IsDismissInProgress());
	});
}

bool PopupManager::is_any_transitioning()
{
	return std::ranges::any_of(s_popup_stack,
	                           [](const auto& popup) { return popup && popup->is_transition_running(); });
}

bool PopupManager::is_any_recent() { return UIBase::is_any_recent(UIBase::CLASS_NAME_POPUP, POPUP_BUFFER); }
bool PopupManager::is_requested(CurrencyType type) { return top() && top()->is_requested(type); }

} // namespace game
