// TutorialManager: set-up, the current step, the heartbeat and the hints.
#include "game/tutorials/tutorial_manager.h"

#include "engine/input/input.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/base/cooldown.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/tutorials/chains/tutorial_intro.h"
#include "game/tutorials/hints/widget_hint.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>

namespace game {

static constexpr double HEARTBEAT_INTERVAL = 1; // seconds

static CooldownVolatile s_cooldown_repeatable;

void TutorialManager::setup()
{
	if (IsCompletedAtSetup) {
		cache_types();
		for (const Type type : s_types) set_complete(type, true);
	}
	add_listeners(); // before the steps, so that a step is complete when its successor hears of it
	UITemplateManager::register_tutorials();
	s_cooldown_repeatable.clear();
	unlock_systems();
	start_coroutine(heartbeat_routine(), s_coroutine_heartbeat);
}

// A chain pauses the timed lucky event until it is complete. The player may leave it halfway, and a chain of
// repeatable steps is never complete, so the event also resumes when no step or popup is left at home. A step
// that has only just closed may be followed by the next one.
static void release_lucky_event()
{
	if (!TutorialManager::is_any_active() && !TutorialManager::is_any_recent() &&
	    !PopupManager::is_any_active() && ScreenManager::is_home_idle())
		LuckyEventManager::unpause_active_time_event();
}

engine::Routine TutorialManager::heartbeat_routine()
{
	while (true) {
		co_await engine::after(HEARTBEAT_INTERVAL);
		on_tutorial_heartbeat_event();
		release_lucky_event();
		if (!s_cooldown_repeatable.IsActive() && !is_ui_busy() && ScreenManager::is_home_idle())
			on_tutorial_heartbeat_repeatable_event();
	}
}

// ---- The current step

void TutorialManager::show(Type type)
{
	if (s_current_tutorial || is_complete(type) || !Data() || !Data()->m_tutorials_root) return;
	s_current_tutorial = dynamic_cast<TutorialBase*>(
	    UITemplateManager::instantiate(type, *Data()->m_tutorials_root, /*is_singleton=*/true));
	if (!s_current_tutorial) return;
	UIHelper::set_parent(s_current_tutorial, Data()->m_tutorials_root, /*reset_locals=*/true);
	s_current_tutorial->show({UISource::TutorialManager});
}

static bool dismiss_current(UISource source)
{
	if (!TutorialManager::s_current_tutorial) return false;
	TutorialManager::s_current_tutorial->dismiss(source);
	return true;
}

bool TutorialManager::dismiss_active() { return dismiss_current(UISource::TutorialManager); }

bool TutorialManager::navigate_backwards()
{
	return !s_current_tutorial || s_current_tutorial->navigate_backwards();
}

void TutorialManager::validate_disable_input_requests()
{
	if (s_current_tutorial) s_current_tutorial->validate_disable_input_requests();
}

TutorialBase* TutorialManager::get_active()
{
	return s_current_tutorial && !s_current_tutorial->IsTombstoned() ? s_current_tutorial.get() : nullptr;
}

bool TutorialManager::is_active(Type type)
{
	return s_current_tutorial && s_current_tutorial->class_name() == type;
}

bool TutorialManager::is_any_recent()
{
	return UIBase::is_any_recent(TutorialBase::CLASS_NAME, TUTORIAL_BUFFER);
}

bool TutorialManager::is_on_cooldown()
{
	return Main::SecondsInGame() - UIBase::get_time_dismiss_tutorial() <
	       hadrix::ABVariables::TUTORIAL_COOLDOWN.Value();
}

bool TutorialManager::is_ui_busy()
{
	const auto& touch = engine::Input::current().touch();
	return Main::IsPaused() || PlayerManager::IsPendingLevelUp() || is_any_active() ||
	       (touch && !touch->is_over()) || ScreenRewards::IsPending() ||
	       PopupManager::is_any_transitioning() || ScreenManager::is_any_transitioning() ||
	       (WidgetCandy::Current() && WorldObjectAnimal::Current()) || PopupManager::is_any_active() ||
	       PopupWelcomeBack::IsPending() || PopupManager::is_any_recent();
}

// ---- Repeatable steps

void TutorialManager::add_repeatable(Type type)
{
	if (!is_repeatable(type)) s_types_repeatable.push_back(type);
}

void TutorialManager::remove_repeatable(Type type) { std::erase(s_types_repeatable, type); }
bool TutorialManager::is_repeatable(Type type) { return std::ranges::count(s_types_repeatable, type) > 0; }

double TutorialManager::CooldownRepeatableDuration()
{
	if (!Data()) return 0;
	return std::min(Data()->m_cooldown_repeatable_duration_multiplier * PlayerManager::Level(),
	                Data()->m_cooldown_repeatable_duration_max);
}

double TutorialManager::SecondsRemainingCooldownRepeatable()
{
	return s_cooldown_repeatable.SecondsRemaining();
}

void TutorialManager::start_cooldown_repeatable()
{
	s_cooldown_repeatable.clear();
	s_cooldown_repeatable.start(CooldownRepeatableDuration());
}

// ---- Hints

void TutorialManager::show_hint(Type hint, const Arguments& arguments)
{
	const ResourceID* const resource_id = UITemplateManager::get_resource_id(hint);
	if (s_current_hint || !resource_id || !Data()) return;
	s_current_hint =
	    UIManager::create<WidgetHint>(*resource_id, Data()->m_hints_root.get(), /*reset_transform=*/true);
	if (s_current_hint) s_current_hint->show(arguments);
}

bool TutorialManager::is_hint_active() { return bool(s_current_hint); }

TutorialManager::Type TutorialManager::get_hint_type(Type type_tutorial)
{
	const auto at = s_types_hint.find(type_tutorial);
	return at == s_types_hint.end() ? Type() : at->second;
}

int32_t TutorialManager::PlayerLevelRequirementHints()
{
	return Data() ? Data()->m_player_level_requirement_hint : INT32_MAX;
}

bool TutorialManager::IsUnlockedHints() { return PlayerManager::Level() >= PlayerLevelRequirementHints(); }

void TutorialManager::unlock_hint(Type type_tutorial)
{
	const Type hint = get_hint_type(type_tutorial);
	if (hint.empty() || !IsUnlockedHints()) return;
	set_complete(hint, true);
	remove_repeatable(type_tutorial);
}

// ---- Listening

static void on_cloud_save_load_begin_listener() { dismiss_current(UISource::TutorialManagerCloudSaveLoad); }

static void on_hud_bottom_show_listener()
{
	if (HUD::Bottom() && !TutorialManager::is_complete<TutorialIntro_00>())
		HUD::Bottom()->toggle_board(false);
}

void TutorialManager::add_listeners()
{
	remove_listeners();
	listen<&start_cooldown_repeatable>(Animal::on_animal_feed_event);
	listen<&start_cooldown_repeatable>(BoardManager::on_candy_merged_event);
	listen<&start_cooldown_repeatable>(PopupBase::on_popup_show_event);
	listen<&start_cooldown_repeatable>(PopupBase::on_popup_dismiss_event);
	listen<&start_cooldown_repeatable>(ScreenBase::on_screen_show_event);
	listen<&start_cooldown_repeatable>(ScreenBase::on_screen_dismiss_event);
	listen<&start_cooldown_repeatable>(ProductCandy::on_product_candy_purchased_event);
	listen<&start_cooldown_repeatable>(ProductCandyUpgrade::on_product_candy_upgrade_purchased_event);
	listen<&on_tutorial_show_listener>(TutorialBase::on_tutorial_show_event);
	listen<&on_tutorial_dismiss_listener>(TutorialBase::on_tutorial_dismiss_event);
	listen<&start_cooldown_repeatable>(WidgetHint::on_widget_hint_show_event);
	listen<&on_widget_hint_dismiss_listener>(WidgetHint::on_widget_hint_dismiss_event);
	listen<&on_cloud_save_load_begin_listener>(CloudSaveHandler::on_cloud_save_load_begin_event);
	listen<&on_hud_bottom_show_listener>(HUDBottom::on_hud_bottom_show_event);
}

void TutorialManager::on_tutorial_show_listener(TutorialBase* tutorial)
{
	start_cooldown_repeatable();
	if (s_current_hint) s_current_hint->dismiss();
	if (tutorial && tutorial->IsFirstInChain()) start_chain(tutorial);
}

void TutorialManager::on_tutorial_dismiss_listener(TutorialBase* tutorial)
{
	unlock_hint(tutorial);
	if (!is_repeatable(tutorial)) complete_tutorial(tutorial);
	start_cooldown_repeatable();
	unpause_lucky_event(tutorial);
	s_current_tutorial = nullptr;
}

void TutorialManager::on_widget_hint_dismiss_listener(WidgetHint* hint)
{
	start_cooldown_repeatable();
	if (hint == s_current_hint.get()) s_current_hint = nullptr;
}

} // namespace game
