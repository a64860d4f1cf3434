// The dimmers and the lock over the whole interface.
#include "engine/input/input.h"
#include "engine/motion/tween_values.h"
#include "engine/ui/exit.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/box_collider.h"
#include "game/base/scene_helpers.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/mutex.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/class_tests.h"

#include <algorithm>
#include <cmath>

namespace game {

struct UIManager::BackdropRequests {
	std::vector<engine::Ref<engine::Component>> pieces;
	std::vector<std::string_view> classes;
	int32_t count()
	{
		std::erase_if(pieces, [](const auto& piece) { return !piece; });
		return int32_t(pieces.size() + classes.size());
	}
};

UIManager::BackdropRequests& UIManager::backdrop_requests(BackdropType type)
{
	static std::map<BackdropType, BackdropRequests> s_backdrop_requests;
	return s_backdrop_requests[type];
}

// ---- Requests

void UIManager::enable_backdrop(engine::Component* requester, BackdropType type, bool is_instant)
{
	if (type == BackdropType::Invalid || !QuibHelper::is_active(requester)) return;
	auto& pieces = backdrop_requests(type).pieces;
	if (std::ranges::find(pieces, requester) != pieces.end()) return;
	pieces.emplace_back(requester);
	toggle_backdrop(/*is_visible=*/true, type, is_instant);
	release_kept_backdrops();
}

void UIManager::disable_backdrop(engine::Component* requester, BackdropType type)
{
	if (requester && std::erase(backdrop_requests(type).pieces, engine::Ref(requester)))
		wait_to_resolve_backdrop(requester->is_a(UIBase::CLASS_NAME_TUTORIAL));
}

void UIManager::enable_class_backdrop(std::string_view class_name, BackdropType type, bool is_instant)
{
	auto& classes = backdrop_requests(type).classes;
	if (type == BackdropType::Invalid || std::ranges::find(classes, class_name) != classes.end()) return;
	classes.push_back(class_name);
	toggle_backdrop(/*is_visible=*/true, type, is_instant);
}

void UIManager::disable_class_backdrop(std::string_view class_name, BackdropType type)
{
	if (std::erase(backdrop_requests(type).classes, class_name))
		wait_to_resolve_backdrop(QuibHelper::is_assignable(class_name, UIBase::CLASS_NAME_TUTORIAL));
}

// ---- The resulting dimmer

const BackdropDefinition* UIManager::get_definition(BackdropType type)
{
	if (Data())
		for (const BackdropDefinition& definition : Data()->m_definitions_backdrop)
			if (definition.BackdropType() == type) return &definition;
	return nullptr;
}

float UIManager::get_alpha(BackdropType type)
{
	const BackdropDefinition* const definition = get_definition(type);
	return definition ? definition->Alpha() : 0;
}

int32_t UIManager::get_depth(BackdropType type)
{
	const BackdropDefinition* const definition = get_definition(type);
	return definition ? definition->Depth() : 0;
}

int32_t UIManager::get_faded_request_count()
{
	int32_t count = 0;
	for (const auto& type : engine::members_of<BackdropType>())
		count += get_faded_request_count(BackdropType(type.value));
	return count;
}

int32_t UIManager::get_faded_request_count(const BackdropDefinition* definition)
{
	return definition ? get_faded_request_count(definition->BackdropType()) : 0;
}

int32_t UIManager::get_faded_request_count(BackdropType type) { return backdrop_requests(type).count(); }

int32_t UIManager::get_faded_target_depth()
{
	int32_t depth = 0;
	if (Data())
		for (const BackdropDefinition& definition : Data()->m_definitions_backdrop)
			if (get_faded_request_count(definition.BackdropType()) > 0)
				depth = std::max(depth, definition.Depth());
	return depth;
}

float UIManager::get_faded_target_alpha() { return get_alpha(get_faded_target_depth()); }

float UIManager::get_alpha(int32_t depth)
{
	if (Data())
		for (const BackdropDefinition& definition : Data()->m_definitions_backdrop)
			if (definition.Depth() == depth) return definition.Alpha();
	return 0;
}

static void toggle_panel(const engine::Ref<engine::UIPanel>& panel, bool is_visible)
{
	if (!panel || panel->object().active_self() == is_visible) return;
	if (const auto exit = panel->object().get<engine::UIExit>(); exit && !is_visible) exit->play();
	panel->object().set_active(is_visible);
}

void UIManager::toggle_backdrop(bool is_visible, BackdropType type, bool is_instant)
{
	UIManager* const data = Data();
	if (!data) return;
	if (type == BackdropType::TutorialFaint) return toggle_panel(data->m_panel_backdrop_faint, is_visible);
	if (type == BackdropType::Loading) return toggle_panel(data->m_panel_backdrop_loading, is_visible);
	if (!data->m_panel_backdrop_2D || !data->m_tween_backdrop_2D) return;
	engine::UIPanel& panel = *data->m_panel_backdrop_2D;
	engine::TweenValues& tween = *data->m_tween_backdrop_2D;
	// Without requests, the dimmer keeps its depth while it fades out.
	if (const int32_t depth = get_faded_target_depth(); depth > 0) panel.set_depth(depth);
	const float current = panel.alpha(), target = get_faded_target_alpha();
	panel.object().set_active(true);
	tween.stop();
	tween.set_alpha(current, target);
	if (is_instant || std::abs(current - target) <= 0.01f)
		tween.skip();
	else
		tween.play();
	// The dimmer takes touches while it is requested, even at alpha 0, but not while it fades out.
	for (engine::Collider* const area : panel.object().all_in_children<engine::Collider>())
		area->set_enabled(get_faded_target_depth() > 0);
}

void UIManager::wait_to_resolve_backdrop(bool is_tutorial)
{
	if (!Data() || !Data()->is_enabled()) return;               // the game is closing
	if (is_tutorial) s_wait_to_resolve_touched_backdrop.stop(); // The next step may need the dimmer.
	if (is_tutorial || !s_wait_to_resolve_backdrop)
		wait_to_call(&resolve_backdrop, s_wait_to_resolve_backdrop, is_tutorial ? 1.0 : 0.1);
}

void UIManager::resolve_backdrop()
{
	for (const auto& type : engine::members_of<BackdropType>())
		if (type.value != -1 && get_faded_request_count(BackdropType(type.value)) == 0)
			toggle_backdrop(/*is_visible=*/false, BackdropType(type.value), /*is_instant=*/false);
}

void UIManager::release_kept_backdrops()
{
	if (!s_wait_to_resolve_backdrop) return;
	s_wait_to_resolve_backdrop.stop();
	resolve_backdrop();
}

// A touch on the dimmer may mean that a request or an input lock was never released, so both are validated.
// Quick taps in a row do not postpone that, nor the end of a dimmer that is no longer requested.
void UIManager::on_faded_backdrop_touch()
{
	if (!s_wait_to_resolve_touched_backdrop)
		wait_to_call(&resolve_backdrop, s_wait_to_resolve_touched_backdrop, RESOLVE_DELAY);
	if (!s_wait_to_resolve_input) wait_to_call(&resolve_input, s_wait_to_resolve_input, RESOLVE_DELAY);
}

void UIManager::resolve_input()
{
	HUD::validate_disable_input_requests();
	PopupManager::validate_disable_input_requests();
	ScreenManager::validate_disable_input_requests();
	TutorialManager::validate_disable_input_requests();
}

// ---- The lock

Mutex& UIManager::MutexInput()
{
	if (!s_mutex_input) s_mutex_input = std::make_shared<Mutex>(Data(), &toggle_input);
	return *s_mutex_input;
}

bool UIManager::IsInputLocked() { return MutexInput().IsLocked(); }

void UIManager::disable_input(engine::Component* requester, engine::RoutineHandle routine)
{
	MutexInput().latch(requester, routine);
}
void UIManager::disable_input(engine::Component* requester) { MutexInput().latch(requester); }
void UIManager::enable_input(engine::Component* requester, engine::RoutineHandle routine)
{
	MutexInput().release(requester, routine);
}
void UIManager::enable_input(engine::Component* requester) { MutexInput().release(requester); }

engine::Routine UIManager::disable_input(engine::Ref<engine::Component> requester,
                                         std::function<engine::RoutineHandle()> routine_source)
{
	return MutexInput().latch(requester, std::move(routine_source));
}

void UIManager::toggle_input(bool is_locked)
{
	if (!Data() || !Data()->object().active_in_hierarchy())
		return; // Shutting down ends the routines that hold the lock.
	if (Data() && Data()->m_global_input_block) Data()->m_global_input_block->set_active(is_locked);
	if (is_locked) return engine::Input::current().cancel();
	ScreenManager::queue_pending_screens(UISource::UIManagerToggleInput, 0.1f);
	PopupManager::queue_pending_popups(UISource::UIManagerToggleInput, 0.1);
}

void UIManager::on_global_input_block_touch()
{
	if (!s_wait_to_resolve_global_input_block)
		wait_to_call([] { MutexInput().validate_requests(); }, s_wait_to_resolve_global_input_block,
		             RESOLVE_DELAY);
}

} // namespace game
