#include "game/board/ui/widget_board_box.h"

#include "game/fx/animation/tween_controller.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using ObjectState = WidgetBoardObjectState;

void WidgetBoardBox::populate(WidgetBoardSocket* widget_socket)
{
	if (m_tween_controller_open) m_tween_controller_open->reset(); // it may have been open when it was pooled
	WidgetBoardObject::populate(widget_socket);
	m_countdown_auto_open = m_threshold_auto_open;
}

void WidgetBoardBox::update(float delta)
{
	WidgetBoardObject::update(delta);
	if (State() != ObjectState::Resting || !ScreenHabitat::IsScreenIdle() || PopupManager::is_any_active())
		return;
	m_countdown_auto_open -= delta;
	if (m_countdown_auto_open <= 0 && IsAutoOpen()) open(OpenType::Auto);
}

void WidgetBoardBox::OnPress(bool is_pressed)
{
	if (is_pressed && State() == ObjectState::Resting) open(OpenType::Tap);
}

bool WidgetBoardBox::IsOpening() const
{
	return m_tween_controller_open && m_tween_controller_open->is_playing();
}

void WidgetBoardBox::begin_open_sequence(bool is_skipped)
{
	set_state(ObjectState::BoxOpening);
	if (is_skipped) return;
	if (m_tween_controller_open) m_tween_controller_open->play();
	SoundManager::play_sound(m_sound_type_open, m_delay_sound_open, 1);
}

} // namespace game
