// One socket of the habitat screen, with the animal that stands in it.
#pragma once

#include "engine/ui/touch/box_collider.h"
#include "game/enums/animation_type.h"
#include "game/fx/animation/choreography.h"
#include "game/habitat_ui/world/animal_resource_loader.h"
#include "game/habitat_ui/world/render_queue_target.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <array>

namespace game {

class Animal;
class Candy;
class CandyDefinition;
class LuckyEvent;
class ScreenHabitat;
class WidgetAnimalBubble;
class WidgetAnimalFeedGoal;
class WidgetHabitatSocketOverlay;

// Holds the animal of the active habitat whose saved socket index is Index(). It loads the model, hosts the
// bubble, the feed-goal display and the overlay, and leads the animal from a meal to its next feed goal.
class WidgetHabitatSocket : public WidgetBase, public IWidgetAnimal {
	COMPONENT(WidgetHabitatSocket, WidgetBase)
	FIELDS(m_collider)
	ACTIONS(on_click)

	using Callback = std::function<void(game::WorldObjectAnimal*)>;

	static constexpr int32_t NUM_FRONT_SOCKETS = 3; // The sockets from this index on are the back row.
	static constexpr engine::Vec3 WORLD_OBJECT_SCALE_SMALL{0.75f, 0.75f, 1}; // Of the back row.

	int32_t Index() const { return m_index; } // -1 until it is populated.
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	game::ScreenHabitat* ScreenHabitat() const;
	engine::SceneObject* AttachPointUI() const;
	const List<engine::SceneObject>* PathingNodes() const; // Null without a screen.
	engine::Vec3 WorldObjectScale() const;
	bool IsBubblePlayingRandom() const;
	bool is_socket_acquired() const;

	// ---- The socket's area
	const engine::Collider* Area() const { return m_collider.get(); }
	engine::Bounds Bounds() const;
	engine::Vec3 Center() const { return Bounds().center; }
	bool is_intersecting(engine::Vec3 point) const;
	bool is_intersecting(const engine::Bounds& bounds) const;
	bool is_intersecting(const game::WorldObjectAnimal* world_object) const;

	// ---- Filling and emptying
	void populate(int32_t index);
	void populate(Ptr<game::Animal> animal);
	void assign_animal(const Ptr<game::Animal>& animal); // Ignored while it holds an animal.
	void load_resources();
	void remove_animal();
	void refresh() override;
	void on_click() {} // Taps go to the model.

	// ---- IWidgetAnimal
	game::AssetBundleType AssetBundleTypeAnimal() const override;
	engine::SceneObject* AttachPointWorldObject() const override { return &object(); }
	bool IsLoading() const override { return m_resource_loader.IsLoading(); }
	WidgetImage* Portrait() const override { return nullptr; }
	std::string PortraitName() const override;
	game::Rarity Rarity() const override;
	RenderQueueTarget* RenderTarget() const override;
	game::WorldObjectAnimal* WorldObjectAnimal() const override;
	const game::ResourceID* WorldObjectID() const override;
	void refresh_color() override;
	void refresh_world_object_animal() override;
	void remove_world_object_animal() override;
	void set_world_object_animal(game::WorldObjectAnimal* world_object) override;

	// ---- The model
	void start_ambient_behavior(); // Not in feed or move mode.
	void wait_to_start_ambient_behavior(float delay);
	void stop_pathing();
	void show_animal(AnimationType animation_type);
	void dismiss_animal();
	void path_to_center(const Callback& callback);
	void path_to_center(float start, const Callback& callback); // From that world x.
	void center_world_object(bool is_ambient_behavior);
	RenderQueueTargets get_render_targets() const;
	void set_render_targets();

	// ---- The floating widgets
	// A null definition hides the bubble. Ignored while the bubble rolls.
	void toggle_animal_bubble(Ptr<CandyDefinition> definition, bool is_random_displayed);
	void toggle_animal_feed_goal(bool is_visible, bool is_tween_skipped);
	void toggle_overlay(bool is_visible);
	// True if the floating widget of that class is shown or being shown.
	template<class T> bool is_active() const { return is_widget_active(T::CLASS_NAME); }
	void dismiss_widgets();
	void remove_widgets();
	void remove_widgets_animal(); // The bubble and the feed-goal display.
	void remove_widget_animal_bubble();
	void remove_widget_animal_feed_goal();
	void remove_widget_overlay();

	// ---- Feeding and earning
	// Returns the world units from the point to the animal, or infinity if a candy dropped there misses it.
	// The animal counts as being on its socket, to which feed mode calls it, and where it is now. For a
	// second it also counts as being where it was called from, because the player still aims there.
	float get_distance_to_animal(engine::Vec2 point) const;
	void assign_feed_goal(); // Unless the animal has one.
	void build_maturation_text();
	void show_flyoff_maturation();

protected:
	void on_wake() override;
	void on_disable() override;
	void add_listeners() override;

private:
	std::array<WidgetBase*, 3> floating_widgets() const; // Null for those that do not exist.
	bool is_widget_active(std::string_view class_name) const;
	float get_pathing_node_x(int32_t node_index) const;
	void center_world_object();
	engine::Routine feed_celebration_routine();
	engine::Routine feed_goal_routine();

	void on_animal_feed_listener(const Ptr<game::Animal>& animal, const Ptr<Candy>& candy);
	void on_animal_feed_goal_listener(const Ptr<game::Animal>& animal, int32_t candy_level);
	void on_animal_maturation_listener(const Ptr<game::Animal>& animal);
	void on_animal_profit_changed_listener(const Ptr<game::Animal>& animal);
	void on_animal_socket_changed_listener(const Ptr<game::Animal>& animal);
	void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event);
	void on_feed_mode_listener(bool is_on);
	void on_move_mode_listener(bool is_on);
	void on_widget_animal_radial_dismiss_listener();
	void on_widget_animal_radial_show_listener();
	void on_drag_drop_start_listener(game::WorldObjectAnimal* world_object);
	void on_drag_drop_end_listener(game::WorldObjectAnimal* world_object);
	void on_pathing_complete_listener(game::WorldObjectAnimal* world_object);

	static inline engine::Ref<game::ScreenHabitat> s_screen_habitat;

	engine::Ref<engine::Collider> m_collider;

	int32_t m_index = -1;
	Ptr<game::Animal> m_animal;
	engine::Ref<game::WorldObjectAnimal> m_world_object;
	engine::Vec3 m_called_from; // Where the animal was at m_time_called, when feed mode began.
	double m_time_called = 0;
	Choreography::Options m_flyoff_options; // Of the maturation text.
	AnimalResourceLoader m_resource_loader;
	engine::Ref<WidgetAnimalBubble> m_widget_animal_bubble;
	engine::Ref<WidgetAnimalFeedGoal> m_widget_animal_feed_goal;
	engine::Ref<WidgetHabitatSocketOverlay> m_widget_overlay;
	engine::RoutineSlot m_coroutine_feed_celebration;
	engine::RoutineSlot m_coroutine_feed_goal;
	engine::RoutineSlot m_wait_to_start_ambient_behavior;
};

} // namespace game
