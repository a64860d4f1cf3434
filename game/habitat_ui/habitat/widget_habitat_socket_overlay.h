// The drop target of a habitat socket.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class Collider;
}

namespace game {

class Animal;
class Candy;
class RenderQueueTarget;
class WidgetAnimalFeedBoost;
class WidgetAnimalInfo;
class WidgetCandy;
class WidgetHabitatSocket;
class WorldObjectAnimal;

// In feed mode it shows whether the dragged candy will do, previews the feed boost, and feeds the animal when
// the candy is dropped on it. In move mode it takes a dropped animal into its socket.
class WidgetHabitatSocketOverlay : public WidgetBase {
	COMPONENT(WidgetHabitatSocketOverlay, WidgetBase)
	FIELDS(m_widget_animal_feed_boost, m_widget_animal_info, m_collider, m_display_candy_invalid,
	       m_display_empty, m_flyoff_origin, m_render_target, m_transform_tweens)

	static inline engine::Event<const Ptr<game::Animal>&, const Ptr<Candy>&, bool /*is preview on*/>
	    on_widget_habitat_socket_overlay_preview_event;

	Ptr<game::Animal> Animal() const;
	int32_t SocketIndex() const; // -1 without a socket
	game::WorldObjectAnimal* WorldObjectAnimal() const;
	RenderQueueTarget* RenderTarget() const;

	void populate(WidgetHabitatSocket* socket);
	void refresh() override;
	bool is_intersecting(const game::WorldObjectAnimal* world_object) const; // False unless it is idle.
	bool is_intersecting(const WidgetCandy* widget_candy) const; // True if a drop would reach this animal.
	void consume_candy(Ptr<Candy> candy);
	bool toggle_preview_true(); // Both return whether the preview is now on.
	bool toggle_preview_false();

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	float play_tweens_show(bool is_skipped) override;
	float play_tweens_dismiss(bool is_skipped) override;
	void start_coroutines() override;

private:
	void populate_animal_widgets();
	void refresh_animal_widgets();
	void dismiss_animal_widgets();
	void show_point_flyoffs(const Candy& candy);
	engine::Routine feed_routine();
	void on_habitat_socket_acquired_listener() { dismiss(); }
	void on_widget_candy_drag_drop_end_listener(WidgetCandy& widget_candy);
	void on_world_object_animal_drag_drop_end_listener(game::WorldObjectAnimal* world_object);

	engine::Ref<WidgetAnimalFeedBoost> m_widget_animal_feed_boost;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<engine::Collider> m_collider; // The drop area; it takes the box of the socket's area.
	engine::Ref<engine::SceneObject> m_display_candy_invalid;
	engine::Ref<engine::SceneObject> m_display_empty;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	engine::Ref<RenderQueueTarget> m_render_target;
	engine::Ref<engine::SceneObject> m_transform_tweens; // Scaled by the show and dismiss tweens.

	engine::Ref<WidgetHabitatSocket> m_widget_socket;
	engine::RoutineSlot m_coroutine_feed;
};

} // namespace game
