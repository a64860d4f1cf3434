// The steps that teach feeding an animal.
#pragma once

#include "game/tutorials/tutorial_interaction.h"
#include "game/util/ptr.h"

namespace engine {
class TweenValues;
}

namespace game {

class Animal;
class Candy;
class CandyDefinition;
class WidgetAnimalInfo;
class WidgetCandy;
class WidgetHabitatSocket;
class WorldObjectAnimal;

// Lifts a candy, and shows a second model of the animal above the dimmer in place of the real one. The step
// feeds the animal itself when the candy is dropped on that model; the candy has no other use meanwhile.
class TutorialFeed : public TutorialInteraction {
	COMPONENT(TutorialFeed, TutorialInteraction)
	FIELDS(m_widget_animal_info, m_tween_position, m_tweens_prompt)

	using AnimalCandy = std::pair<Ptr<Animal>, Ptr<CandyDefinition>>;
	static inline const AnimalCandy DEFAULT_ANIMAL_CANDY;

	// Returns the first animal of the active habitat whose goal candy is on the board, with that candy's
	// definition; DEFAULT_ANIMAL_CANDY if there is no such animal.
	static AnimalCandy get_animal_candy();

protected:
	virtual Ptr<Animal> get_animal(); // by default the oldest whose model is on disk
	virtual Ptr<Candy> get_candy() = 0;
	void add_listeners() override;
	void on_dismiss_start() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
	void position_interaction() override;

	Ptr<Animal> m_animal;

private:
	bool feed(const WorldObjectAnimal* world_object, const WidgetCandy* widget);
	static bool consume_candy(const Ptr<Animal>& animal, const Ptr<Candy>& candy);
	void play_tween_prompt();
	engine::Routine world_object_routine();
	engine::Routine feed_routine();
	void on_widget_candy_drag_drop_start_listener();
	void on_widget_candy_drag_drop_end_listener(WidgetCandy& widget);

	engine::Ref<WidgetAnimalInfo> m_widget_animal_info; // loads and draws the second model
	engine::Ref<engine::TweenValues> m_tween_position;  // moves the prompt from the candy to the animal
	Tweens m_tweens_prompt;

	Ptr<Candy> m_candy;
	engine::Ref<engine::SceneObject> m_world_object_origin; // the real model
	engine::RoutineSlot m_coroutine_feed;
	engine::RoutineSlot m_coroutine_world_object;
	engine::Ref<WidgetHabitatSocket> m_widget_socket;
	engine::Ref<WorldObjectAnimal> m_world_object_animal; // the second model
};

// Repeatable: reminds an idle player of an animal whose candy is on the board.
class TutorialFeed_00 : public TutorialFeed {
	COMPONENT(TutorialFeed_00, TutorialFeed)
	FIELDS(m_cooldown_duration)

	static void register_step();
	static void show_tutorial();
	static void start_cooldown(float duration); // seconds; ignored while the cooldown runs

protected:
	void on_dismiss_start() override;
	Ptr<Animal> get_animal() override { return s_animal_and_candy.first; }
	Ptr<Candy> get_candy() override;

private:
	static void cache_animal_candy() { s_animal_and_candy = get_animal_candy(); }

	static inline AnimalCandy s_animal_and_candy;

	float m_cooldown_duration = 0; // seconds
};

} // namespace game
