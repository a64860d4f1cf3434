// The model of one animal, in a habitat or on a card.
#pragma once

#include "engine/core/event.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/rig_type.h"
#include "game/enums/sound_type_animal.h"
#include "game/habitat_ui/world/world_object_base.h"

namespace engine {
class UIDragDropItem;
}

namespace game {

class Animal;
class AnimalDefinition;
enum class HabitatType : int32_t;

// In a habitat its ambient behaviour idles, blinks and wanders inside a range of x without ending on another
// animal. Taps and drags only raise events; the habitat screen and its sockets act on them. Positions and
// distances are in world units.
class WorldObjectAnimal : public WorldObjectBase {
	COMPONENT(WorldObjectAnimal, WorldObjectBase)
	FIELDS(m_drag_drop_item, m_ui_widget, m_animal_category, m_animal_type, m_rig_type,
	       m_sound_type_affection, m_sound_type_celebrate, m_sound_type_idle_variation_a,
	       m_sound_type_idle_variation_b, m_sound_type_sleep, m_blink_interval_min, m_blink_interval_max,
	       m_path_distance_min, m_path_distance_max, m_path_speed)
	ACTIONS(on_click, on_drag_drop_start, on_drag_drop_end)

	using Callback = std::function<void(WorldObjectAnimal*)>;

	static constexpr engine::Color COLOR_FILL_DEFAULT{1, 1, 1, 0};
	static constexpr const char* ANIMATION_TRIGGER_BLINK = "Blink";
	static constexpr const char* ANIMATION_TRIGGER_IDLE = "Idle";
	static constexpr const char* ANIMATION_TRIGGER_AFFECTION = "Affection";
	static constexpr const char* ANIMATION_TRIGGER_CELEBRATE = "Celebrate";
	static constexpr const char* ANIMATION_TRIGGER_FEED = "Feed";
	static constexpr int32_t PATH_ATTEMPTS = 20;
	static constexpr float PATH_SPEED_TO_X = 1;

	static inline engine::Event<WorldObjectAnimal*> on_world_object_animal_pathing_complete_event;
	static inline engine::Event<WorldObjectAnimal*> on_world_object_animal_click_event;
	static inline engine::Event<WorldObjectAnimal*> on_world_object_animal_drag_drop_start_event;
	static inline engine::Event<WorldObjectAnimal*> on_world_object_animal_drag_drop_end_event;

	static WorldObjectAnimal* Current() { return s_current.get(); } // The one being dragged, or null.
	static Ptr<game::Animal> CurrentAnimal() { return s_current ? s_current->m_animal : nullptr; }

	// ---- What it shows. Assigning is ignored if it already shows something, or for another species.
	void assign(const Ptr<game::Animal>& animal);
	void assign(const Ptr<AnimalDefinition>& definition);
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // Only set without an animal.
	game::AnimalCategory AnimalCategory() const { return m_animal_category; }
	game::AnimalType AnimalType() const { return m_animal_type; }
	game::RigType RigType() const { return m_rig_type; }
	game::HabitatType HabitatType() const;
	bool CanPlayIdleVariation() const { return m_can_play_idle_variation; }
	void set_CanPlayIdleVariation(bool can_play) { m_can_play_idle_variation = can_play; }
	void return_to_pool(bool send_to_recycling) override;

	// ---- Animation
	using WorldObjectBase::play_animation;
	float play_animation(AnimationType type) override;
	void play_animation_feed_wait(); // Begs if the candy being dragged meets the feed goal.
	SoundTypeAnimal get_sound_type(AnimationType type) const;

	// ---- Behaviour
	void start_ambient_behavior();
	void start_idling();      // Idles on the spot until told otherwise.
	void stop_pathing();      // Ends the walk and the ambient behaviour, and starts idling.
	void evaluate_position(); // Walks away from an animal that it overlaps, unless it is busy.
	void set_path(float x, float pathing_min, float pathing_max);
	// Hurries to x, then calls back. Ignored while the animal is dragged.
	void path_to_x(float x, Callback callback = {}) { path_to_x(x, std::vector{std::move(callback)}); }
	void path_to_x(float x, std::vector<Callback> callbacks);
	bool is_interecting_any_other() const { return is_interecting_any_other(Center()); }
	bool is_interecting_any_other(engine::Vec3 center) const;

	// ---- Touch
	void enable_dragging() { set_draggable(true); }
	void disable_dragging() { set_draggable(false); }
	void set_draggable(bool is_draggable);
	void on_click();
	void on_drag_drop_start();
	void on_drag_drop_end();

protected:
	void on_enable() override;
	void on_disable() override;
	void on_collider_changed() override;
	void on_render_queue_changed(int32_t queue) override;

private:
	bool accepts(game::AnimalCategory category, game::AnimalType type) const;
	void start_blinking();
	Ptr<AnimationDefinition> get_idle() const;
	Ptr<AnimationDefinition> get_idle_or_variation() const;
	void stop_walking_routines();
	void wait_to_start_ambient_behavior();
	void start_pathing();
	void set_x(float x);
	engine::Routine ambient_routine(Ptr<AnimationDefinition> idle, float idle_duration);
	engine::Routine idle_routine(Ptr<AnimationDefinition> idle);
	engine::Routine feed_boost_routine();
	engine::Routine walk_routine(float target, float speed, std::vector<Callback> callbacks);

	static inline engine::Ref<WorldObjectAnimal> s_current;
	static inline std::vector<WorldObjectAnimal*> s_world_objects; // All that are enabled.

	// ---- Authored
	engine::Ref<engine::UIDragDropItem> m_drag_drop_item;
	engine::Ref<engine::UIWidget> m_ui_widget; // Its depth follows the render queue, for hit tests.
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	game::AnimalType m_animal_type = game::AnimalType::Invalid;
	game::RigType m_rig_type = game::RigType::Invalid;
	SoundTypeAnimal m_sound_type_affection = SoundTypeAnimal::Invalid;
	SoundTypeAnimal m_sound_type_celebrate = SoundTypeAnimal::Invalid;
	SoundTypeAnimal m_sound_type_idle_variation_a = SoundTypeAnimal::Invalid;
	SoundTypeAnimal m_sound_type_idle_variation_b = SoundTypeAnimal::Invalid;
	SoundTypeAnimal m_sound_type_sleep = SoundTypeAnimal::Invalid;
	float m_blink_interval_min = 0; // seconds
	float m_blink_interval_max = 0; // 0: it never blinks
	float m_path_distance_min = 0;
	float m_path_distance_max = 0;
	float m_path_speed = 0; // per second

	Ptr<game::Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
	bool m_can_play_idle_variation = false;
	bool m_is_draggable = true;
	float m_pathing_min = 0;
	float m_pathing_max = 0;
	engine::RoutineSlot m_coroutine_ambient;
	engine::RoutineSlot m_coroutine_feed_boost;
	engine::RoutineSlot m_coroutine_idle;
	engine::RoutineSlot m_coroutine_pathing;
	engine::RoutineSlot m_wait_to_blink;
	engine::RoutineSlot m_wait_to_idle;
	engine::RoutineSlot m_wait_to_start_ambient;
};

} // namespace game
