// Base of the boxes on the board.
#pragma once

#include "engine/ui/touch/touch.h"
#include "game/board/ui/widget_board_object.h"
#include "game/enums/open_type.h"
#include "game/enums/sound_type.h"

namespace game {

class TweenController;

// Opens when tapped. If IsAutoOpen(), it also opens after resting for m_threshold_auto_open seconds.
class WidgetBoardBox : public WidgetBoardObject, public engine::TouchListener {
	COMPONENT(WidgetBoardBox, WidgetBoardObject)
	FIELDS(m_sound_type_open, m_delay_sound_open, m_threshold_auto_open, m_tween_controller_open)

	void update(float delta) override;
	virtual bool IsAutoOpen() const { return false; }
	virtual void open(OpenType type) = 0;
	void OnPress(bool is_pressed) override;

	bool IsOpening() const; // true while the opening animation plays
	void begin_open_sequence(bool is_skipped = false);

protected:
	void populate(WidgetBoardSocket* widget_socket);

private:
	SoundType m_sound_type_open = SoundType::Invalid;
	float m_delay_sound_open = 0;    // seconds
	float m_threshold_auto_open = 3; // seconds
	engine::Ref<TweenController> m_tween_controller_open;
	float m_countdown_auto_open = 0;
};

} // namespace game
