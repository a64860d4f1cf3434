#include "game/ui/managers/screen_manager.h"

#include "engine/content/texts.h"
#include "engine/core/main_thread.h"
#include "engine/ui/panel.h"
#include "engine/ui/panel_depth.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/resources/resource_manager.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/screen/shop_row_pool.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/lists/screen_scrollable.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_transition.h"
#include "game/ui/managers/spare_templates.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/managers/ui_template_manager.h"

#include <algorithm>
#include <array>

namespace game {

using engine::next_frame;

static constexpr std::array<std::string_view, 8> CORE_SCREENS = {
    ScreenAnimalGacha::CLASS_NAME,  ScreenAnimalInventory::CLASS_NAME,
    ScreenFortuneWheel::CLASS_NAME, ScreenHabitat::CLASS_NAME,
    ScreenMap::CLASS_NAME,          ScreenMenu::CLASS_NAME,
    ScreenSettings::CLASS_NAME,     ScreenShop::CLASS_NAME};

static constexpr struct {
	std::string_view class_name;
	const char* key;
} TITLE_LOCALIZATION_KEY[] = {{ScreenAnimalGacha::CLASS_NAME, "TITLE_ANIMAL_GACHA"},
                              {ScreenAnimalInventory::CLASS_NAME, "TITLE_ANIMAL_INVENTORY"},
                              {ScreenFortuneWheel::CLASS_NAME, "TITLE_FORTUNE_WHEEL"},
                              {ScreenShop::CLASS_NAME, "TITLE_SHOP"}};

std::string_view ScreenManager::home_screen() { return ScreenMap::CLASS_NAME; }

bool ScreenManager::is_home_active() { return is_active<ScreenHabitat>() || is_active<ScreenMap>(); }
bool ScreenManager::is_home_idle() { return is_idle<ScreenHabitat>() || is_idle<ScreenMap>(); }

// ---- Set-up

static void on_animals_changed_listener() { ScreenManager::set_dirty<ScreenAnimalInventory>(); }

void ScreenManager::add_listeners()
{
	listen<&on_animals_changed_listener>(Animal::on_animal_acquired_event);
	listen<&on_animals_changed_listener>(Animal::on_animal_evolved_event);
	listen<&on_player_level_pending_listener>(PlayerManager::on_player_level_pending_event);
	listen<&on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
	listen<&on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&on_screen_dismiss_listener>(ScreenBase::on_screen_dismiss_event);
	listen<&on_language_changed_listener>(engine::Texts::on_language_changed_event());
}

void ScreenManager::setup()
{
	add_listeners();
	IsAsyncForced = false;
	ScreenBase::register_on_show(&on_screen_show_start);
	if (!Data()) return;
	for (const auto& screen : Data()->m_screens) adopt(screen.get());
	UIHelper::set_parent(Data()->m_screen_transition, Data()->m_screens_root, true);
	// Tests start the game thousands of times and open few screens.
	if (!Data()->m_screens_root || engine::is_lockstep()) return;
	build_spare_screens(*Data()->m_screens_root);
	preload_shop_rows(*Data()->m_screens_root);
}

void ScreenManager::adopt(ScreenBase* screen)
{
	if (!screen) return;
	UIHelper::set_parent(screen, Data()->m_screens_root, true);
	s_screens[screen->ClassName()] = screen;
}

void ScreenManager::on_language_changed_listener()
{
	for (const auto& screen : std::vector(s_screen_stack))
		if (screen) screen->refresh();
}

// ---- Showing

ScreenBase* ScreenManager::find(std::string_view class_name)
{
	const auto at = s_screens.find(class_name);
	return at == s_screens.end() ? nullptr : at->second.get();
}

void ScreenManager::show(std::string_view class_name, const Arguments& arguments)
{
	if (IsInstantiating()) return;
	ScreenBase* const screen = find(class_name);
	if (!screen) {
		start_coroutine(instantiate_routine(std::string(class_name), arguments), s_coroutine_instantiate);
		return;
	}
	HUD::toggle_board_overlay(screen->IsWidgetBoardOverlaid());
	if (screen->DismissAllPopups()) PopupManager::dismiss_all();
	screen->show(arguments);
}

void ScreenManager::show_if_instantiated(std::string_view class_name, const Arguments& arguments)
{
	if (ScreenBase* const screen = IsInstantiating() ? nullptr : find(class_name)) screen->show(arguments);
}

void ScreenManager::wait_to_show(std::string_view class_name)
{
	wait_to_call([name = std::string(class_name)] { show(name, {UISource::ScreenManager}); }, s_wait_to_show);
}

ScreenBase* ScreenManager::instantiate(std::string_view class_name)
{
	if (ScreenBase* const screen = find(class_name)) return screen;
	if (!Data() || !Data()->m_screens_root) return nullptr;
	adopt(
	    dynamic_cast<ScreenBase*>(UITemplateManager::instantiate(class_name, *Data()->m_screens_root, true)));
	return find(class_name);
}

std::optional<std::string> ScreenManager::get_transition_title(std::string_view class_name)
{
	if (class_name == ScreenFestivalObjectives::CLASS_NAME)
		return engine::Texts::get(FestivalManager::get_loc_key(LocKeyType::Title));
	for (const auto& title : TITLE_LOCALIZATION_KEY)
		if (title.class_name == class_name) return engine::Texts::get(title.key);
	return {};
}

static void show_uppermost()
{
	if (ScreenManager::stack().empty()) return ScreenManager::wait_to_show(ScreenManager::home_screen());
	ScreenManager::stack().back()->resurrect(UISource::ScreenManagerResurrect);
	ScreenManager::queue_pending_screens(UISource::ScreenManagerPending, 0.1f);
}

engine::Routine ScreenManager::instantiate_routine(std::string class_name, Arguments arguments)
{
	const std::optional<std::string> title = get_transition_title(class_name);
	const engine::Ref<ScreenTransition> transition = Data()->m_screen_transition;
	if (title) {
		if (transition) transition->show({*title, UISource::ScreenManager});
	} else {
		UIManager::enable_backdrop<ScreenManager>(BackdropType::Loading, true);
		co_await Main::start_activity_indicator();
	}

	ResourceID* const resource_id = UITemplateManager::get_resource_id(class_name);
	if (resource_id && !find(class_name)) {
		if (IsAsyncForced || title) resource_id->set_IsLoadedAsync(true);
		if (resource_id->IsLoadedAsync()) {
			start_coroutine(request_template_routine(class_name, /*is_preload=*/false), s_coroutine_request);
			while (s_coroutine_request) co_await next_frame;
		} else if (instantiate(class_name)) {
			ResourceManager::clear_request(*resource_id);
		}
	}

	if (ScreenBase* const screen = find(class_name)) screen->show(arguments);
	// The screen did not open, and the one before it has closed meanwhile. A way back shows the next one
	// itself.
	if (!get_active() && !s_coroutine_go_back) show_uppermost();
	if (transition) transition->dismiss(UISource::ScreenManager);
	UIManager::disable_backdrop<ScreenManager>(BackdropType::Loading);
	Main::stop_activity_indicator();
	PopupManager::resurrect_top(); // the popup above it may have closed meanwhile
}

void ScreenManager::preload(std::string_view class_name)
{
	if (IsInstantiating() || find(class_name) || !UITemplateManager::has_template(class_name)) return;
	start_coroutine(request_template_routine(std::string(class_name), /*is_preload=*/true),
	                s_coroutine_request);
}

engine::Routine ScreenManager::request_template_routine(std::string class_name, bool is_preload)
{
	if (is_preload) co_await Main::start_activity_indicator();
	const ResourceID& resource_id = *UITemplateManager::get_resource_id(class_name);
	const ResourceManager::Request request = ResourceManager::request_template(resource_id);
	while (request && !request->is_done) co_await next_frame;
	if (is_preload) {
		Main::stop_activity_indicator();
		PopupManager::resurrect_top();
	} else if (instantiate(class_name)) {
		ResourceManager::clear_request(resource_id);
	}
}

// ---- The stack

ScreenBase* ScreenManager::top() { return s_screen_stack.empty() ? nullptr : s_screen_stack.back().get(); }

static bool covers_frame(const ScreenBase& screen)
{
	const auto panel = screen.object().get<engine::UIPanel>();
	return panel && engine::PanelDepth::COVERING_SCREENS.contains(panel->depth());
}

bool ScreenManager::is_frame_covered() { return top() && covers_frame(*top()); }

void ScreenManager::on_screen_show_start(ScreenBase& screen)
{
	FlyoffManager::skip_all();
	HUD::toggle_board_overlay(screen.IsWidgetBoardOverlaid());
	// A screen that returns closes no popups: the one above it may have closed to show one.
	if (screen.DismissAllPopups() && top() != &screen) PopupManager::dismiss_all();
	s_wait_to_show.stop();
	if (ScreenBase* const previous = top(); previous && previous != &screen) {
		if (is_core_screen(screen.class_name()))
			previous->dismiss(screen.ShowSource());
		else
			previous->tombstone();
	}
	// Beneath a core screen the rewards screen would never return, and would hold up the waiting bundles.
	if (ScreenBase* const rewards = find(ScreenRewards::CLASS_NAME);
	    rewards && is_core_screen(screen.class_name()))
		rewards->dismiss(screen.ShowSource());
	std::erase(s_screen_stack, engine::Ref(&screen));
	s_screen_stack.emplace_back(&screen);
}

// No tutorial step points at a screen that covers the frame, and its animation must not begin in the dark.
// The event comes a frame after the screen has opened, when the step whose press opened it has ended too.
void ScreenManager::on_screen_show_listener(ScreenBase* screen)
{
	if (covers_frame(*screen)) UIManager::release_kept_backdrops();
}

void ScreenManager::on_screen_dismiss_listener(ScreenBase* screen)
{
	if (!std::erase(s_screen_stack, engine::Ref(screen))) return;
	Main::queue_garbage_collection();
	if (s_coroutine_go_back || s_coroutine_instantiate) return; // These routines show the next screen.
	show_uppermost();
}

bool ScreenManager::navigate_backwards() { return top() && top()->navigate_backwards(); }

void ScreenManager::go_back_to(std::string_view class_name, const Arguments& arguments,
                               std::function<void()> on_complete)
{
	if (s_coroutine_go_back || (get_active() && get_active()->IsTransitioning())) return;
	start_coroutine(go_back_routine(std::string(class_name), arguments, std::move(on_complete)),
	                s_coroutine_go_back);
}

engine::Routine ScreenManager::go_back_routine(std::string class_name, Arguments arguments,
                                               std::function<void()> on_complete)
{
	co_await next_frame;
	while (!s_screen_stack.empty() && (!top() || top()->class_name() != class_name)) {
		ScreenBase* const screen = top();
		if (screen && (screen->object().active_in_hierarchy() || screen->IsTransitioning())) {
			if (!screen->navigate_backwards()) {
				if (on_complete) on_complete();
				co_return;
			}
			// The map agrees but never dismisses itself; showing the target replaces it.
			if (screen->class_name() == home_screen()) break;
			co_await next_frame;
		} else {
			s_screen_stack.pop_back(); // it is hidden, so there is nothing to dismiss
		}
	}
	if (!get(class_name)) {
		show(class_name, arguments);
		co_await next_frame;
	}
	if (on_complete) on_complete();
}

// ---- What waits until the game is calm

void ScreenManager::queue_pending_screens(UISource source, float delay)
{
	s_pending_source = source;
	wait_to_call(&on_wait_to_show_pending_screens, s_wait_to_show_pending, delay);
	on_screens_queued_event();
}

void ScreenManager::on_wait_to_show_pending_screens()
{
	if (InputHandler::is_touching()) return queue_pending_screens(s_pending_source, 0.1f);
	if (!show_pending_screens(s_pending_source)) queue_pending_screens(s_pending_source, 1);
}

void ScreenManager::queue_rewards(std::shared_ptr<RewardBundle> reward_bundle, UISource source)
{
	if (reward_bundle && !reward_bundle->IsClaimed()) defer_rewards(std::move(reward_bundle), source);
}

void ScreenManager::defer_rewards(std::shared_ptr<RewardBundle> reward_bundle, UISource source)
{
	if (!reward_bundle) return;
	PaidRewards::hold(reward_bundle);
	s_pending_rewards.push_back(std::move(reward_bundle));
	queue_pending_screens(source, 0.1f);
}

bool ScreenManager::show_pending_screens(UISource source)
{
	if (!Main::IsGameInitialized() || Main::IsPaused() || UIManager::IsPurchasePending() ||
	    UIManager::IsIncentPending() || PopupManager::is_any_active() ||
	    PopupManager::is_any_transitioning() || TutorialManager::is_any_active() || is_any_transitioning())
		return false;
	return show_pending_rewards(source) || is_home_idle();
}

bool ScreenManager::show_pending_rewards(UISource source)
{
	std::erase_if(s_pending_rewards, [](const auto& bundle) { return bundle->IsPresented(); });
	if (s_pending_rewards.empty() || is_on_stack<ScreenRewards>()) return false;
	const std::shared_ptr<RewardBundle> bundle = s_pending_rewards.front();
	s_pending_rewards.pop_front();
	show<ScreenRewards>({bundle, source});
	return true;
}

void ScreenManager::on_player_level_pending_listener()
{
	queue_pending_screens(UISource::ScreenManagerPlayerLevelChanged, 0.1f);
}

void ScreenManager::on_popup_dismiss_listener(PopupBase*)
{
	queue_pending_screens(UISource::ScreenManagerPopupDismiss, 0.1f);
}

// ---- For others

void ScreenManager::set_dirty(std::string_view class_name)
{
	if (auto* const screen = dynamic_cast<ScreenScrollable*>(find(class_name))) screen->set_dirty();
}

bool ScreenManager::toggle_input_top_screen(engine::Component* requester, bool is_enabled)
{
	if (!top()) return false;
	is_enabled ? top()->enable_input(requester) : top()->disable_input(requester);
	return true;
}

void ScreenManager::validate_disable_input_requests()
{
	if (top()) top()->validate_disable_input_requests();
}

// ---- Questions

static bool is_screen_there(const engine::Ref<ScreenBase>& screen)
{
	return screen && screen->object().active_in_hierarchy() && !screen->IsDismissInProgress();
}

ScreenBase* ScreenManager::get(std::string_view class_name)
{
	for (const auto& screen : s_screen_stack)
		if (is_screen_there(screen) && screen->is_a(class_name)) return screen.get();
	return nullptr;
}

bool ScreenManager::is_active(std::string_view class_name)
{
	return std::ranges::any_of(s_screen_stack, [&](const auto& screen) {
		return is_screen_there(screen) && screen->class_name() == class_name;
	});
}

ScreenBase* ScreenManager::get_active() { return top() && !top()->IsTombstoned() ? top() : nullptr; }
bool ScreenManager::is_any_active() { return std::ranges::any_of(s_screen_stack, is_screen_there); }

bool ScreenManager::is_idle(std::string_view class_name)
{
	const ScreenBase* const screen = get(class_name);
	return screen && screen->IsIdle();
}

bool ScreenManager::is_busy(std::string_view class_name)
{
	const ScreenBase* const screen = get(class_name);
	return screen && !screen->IsIdle();
}

bool ScreenManager::is_on_stack(std::string_view class_name)
{
	return std::ranges::any_of(s_screen_stack,
	                           [&](const auto& screen) { return screen && screen->is_a(class_name); });
}

bool ScreenManager::is_core_screen(std::string_view class_name)
{
	return std::ranges::find(CORE_SCREENS, class_name) != CORE_SCREENS.end();
}

bool ScreenManager::is_any_recent()
{
	return UIBase::is_any_recent(UIBase::CLASS_NAME_SCREEN, SCREEN_BUFFER);
}

bool ScreenManager::IsTransitionActive()
{
	return Data() && QuibHelper::is_active(Data()->m_screen_transition);
}

bool ScreenManager::is_any_transitioning()
{
	return IsInstantiating() || IsTransitionActive() ||
	       std::ranges::any_of(s_screen_stack,
	                           [](const auto& screen) { return screen && screen->is_transition_running(); });
}

bool ScreenManager::is_requested(CurrencyType type) { return top() && top()->is_requested(type); }

} // namespace game
