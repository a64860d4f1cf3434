// The screen of one habitat: its scenery, and its animals in their sockets.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class HabitatDefinition;
class RenderQueueTarget;
class WidgetAnimalRadial;
class WidgetCandy;
class WidgetDragDrop;
class WidgetHabitatComplete;
class WidgetHabitatSocket;
class WorldObjectAnimal;
class WorldObjectHabitat;

// Keeps its habitat loaded between shows and reloads when the active habitat has changed. It runs two modes
// that exclude each other: feed mode while a candy is dragged above the board, and move mode while an animal
// is dragged. Show arguments: a HabitatType to visit and a Callback to run once it is ready, both optional.
class ScreenHabitat : public ScreenBase {
	COMPONENT(ScreenHabitat, ScreenBase)
	FIELDS(m_widgets_socket, m_attach_point_world_object, m_flyoff_lucky_event_min_x,
	       m_flyoff_lucky_event_max_x, m_flyoff_lucky_event_min_y, m_panel_drag, m_panel_ui, m_panel_world,
	       m_render_target, m_widget_habitat_complete)

	using Nodes = std::vector<engine::Ref<engine::SceneObject>>;

	static inline engine::Event<bool /*is on*/> on_screen_habitat_feed_mode_event;
	static inline engine::Event<bool /*is on*/> on_screen_habitat_move_mode_event;
	static inline engine::Event<> on_screen_habitat_load_start_event;
	static inline engine::Event<> on_screen_habitat_load_complete_event;

	// ---- State
	static bool IsFeedMode() { return s_is_feed_mode; }
	static bool IsMoveMode() { return s_is_move_mode; }
	static bool IsLoading() { return s_is_loading; }
	static bool IsScreenIdle(); // False while the screen is not shown.
	bool IsIdle() const override;
	game::HabitatType HabitatType() const; // Of the loaded habitat; Invalid without one.
	const Nodes& PathingNodes() const;
	engine::SceneObject* AttachPointUI() const;
	engine::SceneObject* AttachPointWorld() const;
	RenderQueueTarget* RenderTarget() const;

	// ---- Showing
	void show(const Arguments& arguments) override;
	void invoke_show(game::HabitatType habitat_type, std::function<void()> callback,
	                 const Arguments& arguments);
	void refresh() override;

	// ---- Sockets. A lookup that finds nothing returns null.
	WidgetHabitatSocket* get_widget_socket(const Ptr<Animal>& animal) const;
	WidgetHabitatSocket* get_widget_socket(const WorldObjectAnimal* world_object) const;
	WidgetHabitatSocket* get_widget_socket(int32_t socket_index) const;
	// Returns the socket of the animal that a drop of the candy would reach now, or null.
	WidgetHabitatSocket* get_socket_to_feed(const WidgetCandy* widget_candy) const;
	std::vector<WorldObjectAnimal*> get_world_objects() const;
	void populate_widgets();
	void assign_sockets_to_animals(); // Houses the animals whose saved socket does not exist.
	void dismiss_widgets();
	void path_world_objects_to_socket(const std::function<void(WorldObjectAnimal*)>& callback);

	// ---- Modes
	static bool is_above_board(const WidgetCandy& widget_candy); // where it can feed an animal
	void toggle_feed_mode(bool is_enabled);
	void toggle_move_mode(bool is_enabled);

	// ---- The feed hint: one animal names a candy on the board that it could eat.
	void show_animal_to_feed();
	void wait_to_show_animal_to_feed();             // After the bubbles' cooldown.
	void wait_to_show_animal_to_feed(double delay); // Seconds, clamped to 0.1 to 3.

	// ---- Other features
	void toggle_animal_radial(WorldObjectAnimal* world_object, bool is_visible);
	void toggle_animal_radial(bool is_visible) { toggle_animal_radial(nullptr, is_visible); } // Always hides.
	void toggle_habitat_complete(bool is_visible);
	void wait_to_toggle_habitat_complete();
	void refresh_lucky_event();
	void create_first_egg();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void start_coroutines() override;
	void add_listeners() override;
	void on_popup_dismiss_listener(PopupBase* popup) override;

private:
	void run_show_callback();
	void remove_scenery();
	void create_scenery();
	void abandon_load_and_modes();
	void close_animal_radial();
	engine::Routine load_routine();
	engine::Routine socket_acquired_routine(int32_t socket_index);
	engine::Routine first_egg_routine();
	engine::Routine lucky_event_routine();
	engine::Routine candy_drag_routine(engine::Ref<WidgetCandy> widget_candy);

	void on_feed_hint_listener() { wait_to_show_animal_to_feed(); }
	void on_habitat_changed_listener();
	void on_habitat_socket_acquired_listener(game::HabitatType habitat_type, int32_t socket_index);
	void on_widget_animal_bubble_show_listener() { toggle_animal_radial(false); }
	void on_widget_candy_drag_drop_start_listener(WidgetCandy& widget_candy);
	void on_widget_candy_drag_drop_end_listener();
	void on_widget_drag_drop_end_listener(WidgetDragDrop* dropped);
	void on_world_object_animal_click_listener(WorldObjectAnimal* world_object);
	void on_world_object_animal_drag_drop_start_listener(WorldObjectAnimal* world_object);
	void on_world_object_animal_drag_drop_end_listener() { toggle_move_mode(false); }

	static inline bool s_is_feed_mode = false;
	static inline bool s_is_move_mode = false;
	static inline bool s_is_loading = false;

	// ---- Authored
	List<WidgetHabitatSocket> m_widgets_socket; // By socket index; may have gaps.
	engine::Ref<engine::SceneObject> m_attach_point_world_object;
	float m_flyoff_lucky_event_min_x = 0; // world units
	float m_flyoff_lucky_event_max_x = 0;
	float m_flyoff_lucky_event_min_y = 0;
	engine::Ref<engine::UIPanel> m_panel_drag;
	engine::Ref<engine::UIPanel> m_panel_ui;
	engine::Ref<engine::UIPanel> m_panel_world;
	engine::Ref<RenderQueueTarget> m_render_target;
	engine::Ref<WidgetHabitatComplete> m_widget_habitat_complete;

	Ptr<HabitatDefinition> m_habitat_definition; // Null: the next show loads the active habitat.
	std::function<void()> m_on_show_callback;
	engine::Ref<WidgetAnimalRadial> m_widget_animal_radial;
	engine::Ref<WorldObjectHabitat> m_world_object_habitat;
	engine::RoutineSlot m_coroutine_load;
	engine::RoutineSlot m_coroutine_socket_acquired;
	engine::RoutineSlot m_coroutine_first_egg;
	engine::RoutineSlot m_coroutine_lucky_event;
	engine::RoutineSlot m_coroutine_candy_drag;
	engine::RoutineSlot m_wait_to_show_animal_to_feed;
	engine::RoutineSlot m_wait_to_toggle_habitat_complete;
};

} // namespace game
