// The view of one board socket.
#pragma once

#include "game/board/ui/widget_board_object.h"
#include "game/util/ptr.h"

namespace engine {
class UISprite;
}

namespace game {

class BoardSocket;
class Candy;
class CurrencyDelta;
class WidgetCandy;

// Shows the socket's object with one widget and accepts dropped candies. During a box opening or a merge the
// widget still shows the previous object.
class WidgetBoardSocket : public WidgetBase {
	COMPONENT(WidgetBoardSocket, WidgetBase)
	FIELDS(m_sprite, m_collider, m_sprite_name_normal, m_sprite_name_hover_empty, m_sprite_name_hover_filled)

	// `parent` is the parent of the object widgets that this socket creates.
	void populate(game::BoardSocket* board_socket, engine::SceneObject* parent);
	game::BoardSocket* BoardSocket() const { return m_board_socket; } // null while this widget is hidden
	std::shared_ptr<game::BoardObject> BoardObject() const;
	engine::Vec3 Center() const;
	bool is_intersecting(const WidgetDragDrop* widget) const; // true if the widget's center is over this cell
	bool is_touched() const;                                  // true if the touch began over this cell
	void update(float delta);                                 // called every frame by the board

	// ---- The widget of the socket's object
	WidgetBoardObject* WidgetObject() const { return m_widget.get(); }
	template<class W> W* get_widget() const { return dynamic_cast<W*>(m_widget.get()); }
	WidgetBoardObjectState State() const;
	bool create_widget(); // returns false if a widget already exists or the socket is empty
	void remove_widget();
	WidgetBoardObject* detach_widget();
	void attach_widget(WidgetBoardObject* widget);
	void show_flyoff(); // plays the arrival fly-off of the new widget
	void play_tweens_show();
	using WidgetBase::play_tweens_show;

	// ---- The faded candy that stays behind while the real one is dragged
	bool HasGhost() const { return bool(m_widget_candy_ghost); }
	void create_widget_candy_ghost();
	void remove_widget_candy_ghost();

	// ---- Effects
	void play_particle_system_merge(int32_t combo_length);
	void show_flyoff_xp(const Ptr<Candy>& candy);
	void show_flyoffs(const CurrencyDelta& delta);

protected:
	void add_listeners() override;
	void toggle_additional_input(bool is_available) override;
	void on_disable() override;

private:
	WidgetBoardObject* make_widget();
	void update_hover();
	void show_flyoff_to_queue();
	void on_board_socket_free_up_listener(game::BoardSocket& socket);
	void on_merge_combo_ended_listener(game::BoardSocket& socket, int32_t length, int32_t candy_level);
	void on_widget_candy_drag_drop_start_listener(WidgetCandy& widget);
	void on_widget_candy_drag_drop_end_listener(WidgetCandy& widget);
	template<class T> void on_removed_listener(game::BoardSocket& socket, const std::shared_ptr<T>&)
	{
		if (&socket == m_board_socket) remove_widget();
	}

	engine::Ref<engine::UISprite> m_sprite;
	engine::Ref<engine::BoxCollider2D> m_collider;
	std::string m_sprite_name_normal = "socket";
	std::string m_sprite_name_hover_empty = "socket_hover";
	std::string m_sprite_name_hover_filled = "socket_hover_filled";

	game::BoardSocket* m_board_socket = nullptr; // sockets live as long as the game
	engine::Ref<engine::SceneObject> m_parent;
	engine::Ref<WidgetBoardObject> m_widget;
	engine::Ref<WidgetCandy> m_widget_candy_ghost;
};

} // namespace game
