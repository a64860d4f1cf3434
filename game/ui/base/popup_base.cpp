#include "game/ui/base/popup_base.h"

#include "engine/core/loop.h"
#include "engine/ui/exit.h"
#include "game/base/scene_helpers.h"
#include "game/fx/sound/sound_manager.h"
#include "game/ui/base/mutex.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

// A popup takes no input for this many seconds, while it springs open: a player who taps quickly still means
// what it covers, and would answer it unseen.
static constexpr float SECONDS_TO_OPEN = 0.4f;
static constexpr float SECONDS_OF_CALM = 0.25f; // longer than between two taps of a quick row
static constexpr double MOST_SECONDS_TO_CALM = 1;

engine::SceneObject* PopupBase::TransformButtonDismiss() const
{
	return QuibHelper::get_active_transform(m_widgets_button_dismiss);
}

void PopupBase::on_show_start()
{
	UIBase::on_show_start();
	s_on_show_start_callback(*this);
	disable_input(this);
	enable_input(this, SECONDS_TO_OPEN);
	start_coroutine(wait_for_calm_routine(), m_coroutine_calm);
	SoundManager::play_sound(SoundType::UIPopupShow, 0, 1);
	// A popup that has dismissed itself during its show would never release the dimmer.
	if (!IsDismissInProgress()) UIManager::enable_backdrop(this, BackdropType::Popup, /*is_instant=*/false);
}

// Keeps the input locked while the player taps on and on, but only for a second.
engine::Routine PopupBase::wait_for_calm_routine()
{
	const ScopedLock lock(MutexInput());
	const engine::FrameTime& time = engine::Loop::current().time();
	const double end = time.now + MOST_SECONDS_TO_CALM;
	do co_await engine::next_frame;
	while (InputHandler::IdleTime() < SECONDS_OF_CALM && time.now < end);
}

void PopupBase::on_dismiss_start()
{
	UIBase::on_dismiss_start();
	UIManager::disable_backdrop(this, BackdropType::Popup);
}

// A covered card shrinks away like a dismissed one. Otherwise one frame would show no card at all, because
// the popup that covers it is drawn only from its second frame on.
void PopupBase::on_tombstone()
{
	if (const auto exit = object().get<engine::UIExit>()) exit->play();
	UIBase::on_tombstone();
}

// Also releases the dimmer when the show has failed. A popup covered by another one keeps its request.
void PopupBase::on_disable()
{
	UIBase::on_disable();
	if (!IsTombstoned()) UIManager::disable_backdrop(this, BackdropType::Popup);
}

void PopupBase::on_offerwall_click()
{
	dismiss(UISourceOfferwall());
	UIBase::on_offerwall_click();
}

void PopupBase::on_watch_video_click()
{
	dismiss(UISourceVideo());
	UIBase::on_watch_video_click();
}

} // namespace game
