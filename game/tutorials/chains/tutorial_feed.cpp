#include "game/tutorials/chains/tutorial_feed.h"

#include "engine/motion/tween_values.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/base/cooldown.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/tutorials/drag_prompt.h"
#include "game/tutorials/hints/widget_hint_kinds.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialFeed_00> s_steps;

TutorialFeed::AnimalCandy TutorialFeed::get_animal_candy()
{
	for (const Ptr<Animal>& animal : AnimalManager::get_animals(HabitatManager::ActiveHabitatType())) {
		// An animal without a positive goal has no candy to look up.
		if (!animal || animal->FeedGoal() <= 0) continue;
		const Ptr<CandyDefinition> definition = CandyManager::get_definition(animal->FeedGoal());
		if (definition && BoardManager::get_candy(definition)) return {animal, definition};
	}
	// Both halves of this pair are null, so callers need to test only the animal.
	return DEFAULT_ANIMAL_CANDY;
}

Ptr<Animal> TutorialFeed::get_animal() { return AnimalManager::get_animal_oldest(/*is_on_disk=*/true); }

// ---- Showing

void TutorialFeed::on_show_start()
{
	TutorialInteraction::on_show_start();
	UIHelper::set_displayed(m_tween_position, false);
	m_animal = get_animal();
	// A candy is looked up only for an existing animal, so the one check below covers both a
	// missing animal and a missing candy.
	if (m_animal) m_candy = get_candy();
	if (!m_candy) return dismiss(UISource::NullReference);
	// Even feeding is switched off, because the step calls Animal::feed itself when the candy is
	// dropped on the second model.
	m_candy->set_CanFeed(false);
	m_candy->set_CanMove(false);
	m_candy->set_CanMerge(false);
	m_candy->set_CanSell(false);
}

engine::SceneObject* TutorialFeed::get_target_transform()
{
	return SceneNode(HUD::Bottom()->get_widget_candy(m_candy)).get();
}

void TutorialFeed::position_interaction()
{
	TutorialInteraction::position_interaction();
	start_coroutine(world_object_routine(), m_coroutine_world_object);
}

engine::Routine TutorialFeed::world_object_routine()
{
	// After a failed start there is no candy, and so nothing to show.
	if (!m_candy || !m_widget_animal_info) co_return;
	m_widget_animal_info->populate(m_animal);
	while (m_widget_animal_info->IsLoading()) co_await engine::next_frame;

	const ScreenHabitat* const screen = ScreenManager::get<ScreenHabitat>();
	m_widget_socket = screen ? screen->get_widget_socket(m_animal) : nullptr;
	const WorldObjectAnimal* const original =
	    m_widget_socket ? m_widget_socket->WorldObjectAnimal() : nullptr;
	// Without a real model to align with, the second one stays unset and no prompt plays.
	if (!original) co_return;
	m_world_object_origin = &original->object();
	m_world_object_animal = m_widget_animal_info->WorldObjectAnimal();
	if (m_world_object_animal) {
		UIHelper::match_screen_position(m_world_object_animal, m_world_object_origin.get());
		// The scale is set relative to the parent, so the parent's world scale is divided out. An
		// original of scale 2 under a parent of scale 4 needs 0.5, since 4 * 0.5 = 2.
		m_world_object_animal->set_Scale(original->object().world().scale /
		                                 m_world_object_animal->Parent()->world().scale);
		m_world_object_animal->set_direction(original->Facing());
	}
	// The prompt aims at the second model's position, so it can start only once the model has been
	// aligned.
	play_tween_prompt();
	// The real animal gives way here, and the second is displayed a frame later, after it has been
	// placed, so the two do not stand over each other.
	m_widget_socket->dismiss_animal();

	co_await engine::next_frame;
	UIHelper::set_displayed(m_widget_animal_info, true);
}

void TutorialFeed::play_tween_prompt()
{
	const WidgetCandy* const widget = HUD::Bottom()->get_widget_candy(m_candy);
	if (!m_tween_position || !widget || !m_world_object_animal) return;
	DragPrompt::play(m_tween_position.get(), widget, m_world_object_animal->Position());
	UIHelper::play(m_tweens_prompt);
}

void TutorialFeed::on_dismiss_start()
{
	TutorialInteraction::on_dismiss_start();
	if (m_candy && BoardManager::is_consumable(m_candy)) m_candy->clear_restrictions();
	// The real animal comes back before the second model is given up.
	if (m_widget_socket) m_widget_socket->show_animal(AnimationType::Celebrate);
	if (m_widget_animal_info) m_widget_animal_info->reset(); // returns the second model to its pool
	// Clearing these makes late calls harmless: the prompt, the hover check and the drag listeners
	// all test the model for null.
	m_candy = nullptr;
	m_widget_socket = nullptr;
	m_world_object_animal = nullptr;
}

// ---- Dragging

void TutorialFeed::add_listeners()
{
	TutorialInteraction::add_listeners();
	listen<&TutorialFeed::on_widget_candy_drag_drop_start_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&TutorialFeed::on_widget_candy_drag_drop_end_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_end_event);
}

void TutorialFeed::on_widget_candy_drag_drop_start_listener()
{
	// The loop has no end of its own; the drag end listener stops it through this slot.
	start_coroutine(feed_routine(), m_coroutine_feed);
	if (m_world_object_animal) m_world_object_animal->play_animation(AnimationType::FeedWait);
	UIHelper::set_displayed(m_tween_position, false);
}

static bool is_over(const WorldObjectAnimal* world_object, const WidgetCandy* widget)
{
	return world_object && widget && world_object->is_intersecting(widget->Center());
}

// Enlarges the model while the dragged candy is over it.
engine::Routine TutorialFeed::feed_routine()
{
	// The wait sits in the loop's step expression, so a continue also waits for the next frame
	// instead of spinning. was_over remembers the last state, so the model is enlarged or shrunk
	// only when the candy enters or leaves it.
	for (bool was_over = false;; co_await engine::next_frame) {
		if (!m_world_object_animal) continue;
		if (is_over(m_world_object_animal.get(), WidgetCandy::Current()) == was_over) continue;
		was_over = !was_over;
		was_over ? m_world_object_animal->enlarge() : m_world_object_animal->shrink();
	}
}

void TutorialFeed::on_widget_candy_drag_drop_end_listener(WidgetCandy& widget)
{
	// The hover check stops first, so it cannot resize the model while the drop is being handled.
	m_coroutine_feed.stop();
	if (m_world_object_animal) m_world_object_animal->play_animation(AnimationType::Idle);
	if (feed(m_world_object_animal.get(), &widget))
		dismiss(UISource::Tutorial);
	else
		play_tween_prompt();
}

bool TutorialFeed::feed(const WorldObjectAnimal* world_object, const WidgetCandy* widget)
{
	// consume_candy really feeds the animal, so it must stay last, after the tests for position
	// and dragging.
	return is_over(world_object, widget) && widget->State() == WidgetBoardObjectState::Dragging &&
	       consume_candy(m_animal, widget->Candy());
}

bool TutorialFeed::consume_candy(const Ptr<Animal>& animal, const Ptr<Candy>& candy)
{
	// The same holds here: feed runs only for an existing animal and a consumable candy, and its
	// result decides whether the step ends.
	return animal && BoardManager::is_consumable(candy) && animal->feed(candy);
}

// ---- TutorialFeed_00

static CooldownVolatile s_cooldown;

void TutorialFeed_00::register_step()
{
	TutorialManager::register_repeatable<Self, WidgetHintFeed, &show_tutorial>();
}

void TutorialFeed_00::show_tutorial()
{
	// Nothing is scheduled when the moment is wrong, unlike in the candy selling step; the
	// reminder has to be called again.
	if (s_cooldown.IsActive() || TutorialManager::is_ui_busy() || !HUD::Bottom()->IsBoardIdle()) return;
	if (!ScreenManager::is_active<ScreenHabitat>()) return;
	// The cache is refreshed right before showing, since get_animal and get_candy read it when the
	// step starts.
	cache_animal_candy();
	if (s_animal_and_candy.first) TutorialManager::show_hint_or_step<Self, WidgetHintFeed>();
}

Ptr<Candy> TutorialFeed_00::get_candy() { return BoardManager::get_candy(s_animal_and_candy.second); }
void TutorialFeed_00::start_cooldown(float duration) { s_cooldown.start(duration); }

void TutorialFeed_00::on_dismiss_start()
{
	TutorialFeed::on_dismiss_start();
	start_cooldown(m_cooldown_duration);
}

} // namespace game
