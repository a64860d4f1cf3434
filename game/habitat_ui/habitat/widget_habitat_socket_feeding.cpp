// WidgetHabitatSocket: the floating widgets, the feeding cycle and the maturation text.
#include "engine/core/loop.h"
#include "game/animals/animal.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/fx/effects/visual_effects.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/habitat_ui/habitat/widget_animal_feed_goal.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/resources/resource_manager.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>
#include <limits>

namespace game {

static constexpr double AIM_DURATION = 1; // seconds after the start of feed mode

// ---- The floating widgets

// Returns a widget that is populated but inactive, or null if it cannot be made.
template<class T, class Subject> static T* create_widget(engine::SceneObject* parent, Subject* subject)
{
	const ResourceID* const id = UITemplateManager::get_resource_id<T>();
	T* const widget = id ? ResourceManager::create<T>(*id, parent) : nullptr;
	if (!widget) return nullptr;
	widget->populate(subject);
	widget->object().set_active(false);
	return widget;
}

template<class T> static void remove_widget(engine::Ref<T>& slot)
{
	const engine::Ref<T> widget = std::exchange(slot, nullptr);
	if (!widget) return;
	widget->dismiss();
	widget->return_to_pool(/*send_to_recycling=*/true);
}

void WidgetHabitatSocket::remove_widget_animal_bubble() { remove_widget(m_widget_animal_bubble); }
void WidgetHabitatSocket::remove_widget_animal_feed_goal() { remove_widget(m_widget_animal_feed_goal); }
void WidgetHabitatSocket::remove_widget_overlay() { remove_widget(m_widget_overlay); }

void WidgetHabitatSocket::remove_widgets_animal()
{
	remove_widget_animal_bubble();
	remove_widget_animal_feed_goal();
}

void WidgetHabitatSocket::remove_widgets()
{
	remove_widgets_animal();
	remove_widget_overlay();
}

std::array<WidgetBase*, 3> WidgetHabitatSocket::floating_widgets() const
{
	return {m_widget_animal_bubble.get(), m_widget_animal_feed_goal.get(), m_widget_overlay.get()};
}

void WidgetHabitatSocket::dismiss_widgets()
{
	for (WidgetBase* const widget : floating_widgets())
		if (widget) widget->dismiss();
}

void WidgetHabitatSocket::refresh()
{
	WidgetBase::refresh();
	for (WidgetBase* const widget : floating_widgets())
		if (widget) widget->refresh();
}

bool WidgetHabitatSocket::is_widget_active(std::string_view class_name) const
{
	for (const WidgetBase* const widget : floating_widgets())
		if (widget && widget->class_name() == class_name)
			return widget->IsIdle() || widget->IsShowInProgress();
	return false;
}

bool WidgetHabitatSocket::IsBubblePlayingRandom() const
{
	return m_widget_animal_bubble && m_widget_animal_bubble->IsPlayingRandom();
}

void WidgetHabitatSocket::toggle_animal_bubble(Ptr<CandyDefinition> definition, bool is_random_displayed)
{
	if (!m_world_object || m_world_object->is_playing(AnimationType::Celebrate) ||
	    game::ScreenHabitat::IsMoveMode() || !m_world_object->object().active_in_hierarchy())
		definition.reset();
	auto& bubble = m_widget_animal_bubble;
	if (definition && !bubble)
		bubble = create_widget<WidgetAnimalBubble>(AttachPointUI(), m_world_object.get());
	if (!bubble || bubble->IsPlayingRandom()) return;
	if (bubble->IsIdle() && bubble->CandyDefinition() == definition) return;
	if (!definition) return bubble->dismiss();
	bubble->populate(definition);
	if (is_random_displayed) bubble->show_random_candy();
}

void WidgetHabitatSocket::toggle_animal_feed_goal(bool is_visible, bool is_tween_skipped)
{
	const bool is_shown = is_visible && m_animal && m_animal->FeedGoal() > 0;
	auto& display = m_widget_animal_feed_goal;
	if (is_shown && !display && m_world_object) {
		display = create_widget<WidgetAnimalFeedGoal>(AttachPointUI(), m_world_object.get());
		if (display) display->object().set_sibling_index(0); // beneath the bubbles, which may be older
	}
	if (!display || IsBubblePlayingRandom()) return;
	is_shown ? display->show(is_tween_skipped) : display->dismiss(is_tween_skipped);
}

void WidgetHabitatSocket::toggle_overlay(bool is_visible)
{
	const bool is_wanted =
	    (is_visible || game::ScreenHabitat::IsMoveMode()) && (m_animal || !game::ScreenHabitat::IsFeedMode());
	const bool is_shown = is_wanted && is_socket_acquired();
	if (is_shown && !m_widget_overlay) {
		m_widget_overlay = create_widget<WidgetHabitatSocketOverlay>(&object(), this);
		set_render_targets();
	}
	if (m_widget_overlay) is_shown ? m_widget_overlay->show() : m_widget_overlay->dismiss();
}

void WidgetHabitatSocket::on_feed_mode_listener(bool is_on)
{
	if (is_on && m_world_object) {
		m_called_from = m_world_object->Position();
		m_time_called = engine::Loop::current().time().now;
	}
	toggle_overlay(is_on);
	if (m_widget_animal_feed_goal) m_widget_animal_feed_goal->refresh();
	is_on ? remove_widget_animal_bubble() : start_ambient_behavior();
}

float WidgetHabitatSocket::get_distance_to_animal(engine::Vec2 point) const
{
	const engine::Vec3 socket = object().world_position();
	float distance = std::numeric_limits<float>::infinity();
	// The drop area has the same shape around each place.
	const auto consider = [&](engine::Vec3 place) {
		const engine::Vec2 offset = point - place.xy();
		if (UIHelper::contains_2D(Area(), socket.xy() + offset))
			distance = std::min(distance, offset.length());
	};
	consider(socket);
	if (m_world_object) consider(m_world_object->Position());
	if (engine::Loop::current().time().now - m_time_called < AIM_DURATION) consider(m_called_from);
	return distance;
}

// ---- From a meal to the next feed goal

void WidgetHabitatSocket::assign_feed_goal()
{
	if (m_animal && m_animal->FeedGoal() < 1) m_animal->assign_feed_goal();
}

void WidgetHabitatSocket::on_animal_feed_listener(const Ptr<game::Animal>& animal, const Ptr<Candy>&)
{
	if (animal == m_animal && m_world_object)
		start_coroutine(feed_celebration_routine(), m_coroutine_feed_celebration);
}

engine::Routine WidgetHabitatSocket::feed_celebration_routine()
{
	dismiss_widgets();
	if (!m_world_object) co_return;
	VisualEffects* const hearts = VisualEffectsManager::spawn(VisualEffectType::AnimalFeed, SceneNode(this));
	if (hearts) hearts->set_Position(m_world_object->Center()); // The animal may stand far from its socket.
	co_await engine::after(m_world_object->play_animation(AnimationType::Celebrate));
	if (m_world_object) m_world_object->play_animation(AnimationType::Idle);
	while (m_world_object && m_world_object->is_playing(AnimationType::Celebrate))
		co_await UIManager::WAIT_FOR_UI_REFRESH;
	start_coroutine(feed_goal_routine(), m_coroutine_feed_goal);
}

engine::Routine WidgetHabitatSocket::feed_goal_routine()
{
	dismiss_widgets();
	while (ScreenMap::IsLoading()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	if (!m_world_object) co_return;
	assign_feed_goal(); // Its event starts the bubble's roll.
	co_await engine::next_frame;
	if (game::ScreenHabitat::IsFeedMode()) { // The player already holds the next candy, and sees no roll.
		remove_widget_animal_bubble();
		toggle_overlay(true);
		if (m_world_object) m_world_object->play_animation_feed_wait();
	}
	while (IsBubblePlayingRandom()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	toggle_animal_feed_goal(/*is_visible=*/true, /*is_tween_skipped=*/false);
	co_await engine::next_frame;
	start_ambient_behavior();
	refresh();
}

void WidgetHabitatSocket::on_animal_feed_goal_listener(const Ptr<game::Animal>& animal, int32_t candy_level)
{
	if (animal != m_animal) return;
	if (const Ptr<CandyDefinition> definition = CandyManager::get_definition(candy_level))
		toggle_animal_bubble(definition, /*is_random_displayed=*/true);
	// A goal set from outside the feeding cycle finds the display still showing the previous one.
	if (is_active<WidgetAnimalFeedGoal>()) m_widget_animal_feed_goal->refresh();
}

// ---- Earnings

void WidgetHabitatSocket::build_maturation_text()
{
	if (!m_animal) return;
	m_flyoff_options.Text = StringHelper::build_string(CurrencyType::Soft, m_animal->Profit(), /*sign=*/1);
}

void WidgetHabitatSocket::show_flyoff_maturation()
{
	if (!m_animal || !m_world_object || PopupManager::is_any_active()) return;
	if (game::ScreenHabitat::IsFeedMode() || game::ScreenHabitat::IsMoveMode()) return;
	m_flyoff_options.ShowDelay = 0;
	m_flyoff_options.BezierOptions.Start =
	    UIHelper::get_screen_position(m_world_object.get(), Direction::Top);
	FlyoffManager::show_flyoff_maturation(m_animal->Rarity(), m_animal->IsFeedBoostActive(),
	                                      m_flyoff_options);
}

void WidgetHabitatSocket::on_animal_maturation_listener(const Ptr<game::Animal>& animal)
{
	if (animal == m_animal) show_flyoff_maturation();
}

void WidgetHabitatSocket::on_animal_profit_changed_listener(const Ptr<game::Animal>& animal)
{
	if (animal == m_animal) build_maturation_text();
}

} // namespace game
