#include "game/board/ui/widget_candy_box.h"

#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_video_not_ready.h"
#include "game/ads/video_offer.h"
#include "game/board/board_manager.h"
#include "game/board/candy_box.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/popup_candy_upgrade.h"
#include "game/board/ui/widget_candy_displays.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/sprite_helper.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetCandyBox::BoardObject() const { return m_candy_box; }

void WidgetCandyBox::populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::CandyBox> candy_box)
{
	WidgetBoardBox::populate(widget_socket);
	if (!widget_socket || !candy_box) return;
	m_candy_box = std::move(candy_box);
	const game::CandyBoxType type = m_candy_box->CandyBoxType();
	if (m_icon_candy_box) m_icon_candy_box->set_sprite(SpriteHelper::get_sprite_name(type));
	if (m_widget_candy_box_type) m_widget_candy_box_type->populate(type);
	if (m_widget_candy_source) m_widget_candy_source->populate(m_candy_box->CandySource());
}

// An offer that the player has not asked for waits until a failure has been reported, and never opens beneath
// a tutorial step or between two moves. A box asks in every frame, so its random upgrade is chosen only after
// the wait.
static bool must_offer_wait()
{
	constexpr float SECONDS_WITHOUT_TOUCH = 1;
	return PopupVideoNotReady::IsPending() || TutorialManager::is_any_active() ||
	       InputHandler::IdleTime() < SECONDS_WITHOUT_TOUCH;
}

void WidgetCandyBox::open(OpenType type)
{
	// The game keeps running beneath a video, which may be the one for this box.
	if (UIManager::IsIncentPending() || IncentivizeManager::IsVideoPlaying()) return;
	const bool has_offer = m_candy_box && m_candy_box->CandyBoxType() == CandyBoxType::VideoUpgrade;
	if (has_offer && type != OpenType::Tap && must_offer_wait()) return;
	if (const auto offer =
	        IncentivizeManager::begin_video_offer_candy_box_upgrade(m_candy_box, OpenType::Tap))
		PopupManager::show<PopupCandyUpgrade>({offer, UISource::WidgetCandyBox});
	else
		BoardManager::open(m_candy_box, type);
}

void WidgetCandyBox::show_flyoff()
{
	if (!m_candy_box || !WidgetSocket()) return;
	FlyoffManager::show_flyoff(m_candy_box, begin_flyoff(find_flyoff_start(m_candy_box->CandySource())));
}

void WidgetCandyBox::clear()
{
	WidgetBoardBox::clear();
	m_candy_box.reset();
}

} // namespace game
