// A candy on the board, the only thing there that can be dragged.
#pragma once

#include "game/board/ui/widget_board_object.h"

namespace engine {
class UISprite;
class UIWidget;
} // namespace engine

namespace game {

class Candy;
class CandyDefinition;
class WidgetImage;
enum class CandySource : int32_t;

// Pulses while a candy that it can merge with is being dragged.
class WidgetCandy : public WidgetBoardObject {
	COMPONENT(WidgetCandy, WidgetBoardObject)
	FIELDS(m_icon_candy, m_badge_level, m_label_level, m_sprite_potential_merge, m_tween_auto_merge,
	       m_tween_potential_feed, m_tween_potential_merge, m_tweens_replacement)

	// Drop targets handle the drop in the end event.
	static inline engine::Event<WidgetCandy&> on_widget_candy_drag_drop_start_event;
	static inline engine::Event<WidgetCandy&> on_widget_candy_drag_drop_end_event;
	static WidgetCandy* Current() { return dynamic_cast<WidgetCandy*>(WidgetDragDrop::Current()); }
	static std::shared_ptr<game::Candy> CurrentCandy() { return Current() ? Current()->Candy() : nullptr; }

	const std::shared_ptr<game::Candy>& Candy() const { return m_candy; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;
	game::CandySource CandySource() const;
	const CandyDefinition* Definition() const;
	int32_t Level() const; // 0 without a candy
	bool CanFeed() const;
	bool CanSell() const;
	bool IsDragAvailable() const override;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Candy> candy);
	void set_candy(std::shared_ptr<game::Candy> candy);
	void begin_merge();
	void end_merge() { set_state(WidgetBoardObjectState::Resting); }
	void make_ghost() override;
	void refresh() override;

	void on_drag_drop_start() override;
	void on_drag_drop_end() override;
	void play_tweens_show() override;
	using WidgetBase::play_tweens_show;
	void show_flyoff() override;
	void clear() override;

protected:
	void add_listeners() override;

private:
	void set_alpha(float alpha);
	void refresh_highlights();
	void refresh_potential_feed();
	void refresh_potential_merge();
	void refresh_lucky_event();
	void stop_highlights();

	engine::Ref<WidgetImage> m_icon_candy;
	engine::Ref<engine::UIWidget> m_badge_level;
	engine::Ref<engine::UILabel> m_label_level;
	engine::Ref<engine::UISprite> m_sprite_potential_merge;
	engine::Ref<engine::Tween> m_tween_auto_merge;
	engine::Ref<engine::Tween> m_tween_potential_merge;
	engine::Ref<engine::Tween> m_tween_potential_feed; // plays while an animal's bubble asks for this candy
	// Played when the candy replaces one of an obsolete level.
	std::vector<engine::Ref<engine::Tween>> m_tweens_replacement;

	std::shared_ptr<game::Candy> m_candy;
};

} // namespace game
