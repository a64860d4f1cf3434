// What the board does by itself while the player leaves it alone: new boxes, and automatic merges.
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_board.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/return_to_player_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void WidgetBoard::update_time_valid_spawn()
{
	m_time_valid_spawn = Main::CurrentTime() + m_spawn_delay_seconds;
}

bool WidgetBoard::is_spawn_possible() const
{
	return Main::CurrentTime() >= m_time_valid_spawn && ScreenHabitat::IsScreenIdle() &&
	       !ScreenManager::is_any_recent() && !PopupManager::is_any_active() &&
	       !PopupManager::is_any_recent() && BoardManager::has_empty_socket();
}

bool WidgetBoard::spawn_lucky_event_box()
{
	return LuckyEventManager::Pending() && BoardManager::create_lucky_event_box();
}

bool WidgetBoard::spawn_return_to_player()
{
	if (!ReturnToPlayerManager::IsPending() || ReturnToPlayerManager::SecondsRemaining() > 0 ||
	    BoardManager::get_candy_box(CandySource::ReturnToPlayer) ||
	    BoardManager::get_currency_box(CurrencySource::ReturnToPlayer))
		return false;
	if (const auto definition = ReturnToPlayerManager::PendingCandy())
		return bool(BoardManager::create_candy_box(definition, CandySource::ReturnToPlayer));
	const auto currency = ReturnToPlayerManager::PendingCurrency();
	return currency && BoardManager::create_currency_box(*currency);
}

bool WidgetBoard::spawn_from_queue() { return QueueManager::NumQueued() > 0 && QueueManager::dequeue(); }

bool WidgetBoard::spawn_random()
{
	if (QueueManager::IsMaxed() || !CandyManager::IsSpawnReady()) return false;
	// The flag can outlive a candy rush. A box without a source would not survive a restart.
	const CandySource source = CandyManager::ActiveCandySource();
	return source != CandySource::Invalid &&
	       BoardManager::create_candy_box(IncentivizeManager::get_candy_box_type(), source);
}

// ---- The lucky event "auto-merge": merges the pair of the lowest level, and of those the first

static Ptr<Candy> mergeable_candy(const engine::Ref<WidgetBoardSocket>& socket)
{
	const auto candy = socket ? std::dynamic_pointer_cast<Candy>(socket->BoardObject()) : nullptr;
	const bool is_free = candy && candy->CanMove() && candy->CanMerge() &&
	                     candy->Level() < PlayerManager::get_merge_level_max() &&
	                     socket->State() == WidgetBoardObjectState::Resting;
	return is_free ? candy : nullptr;
}

bool WidgetBoard::auto_merge()
{
	if (!LuckyEventManager::is_active(LuckyEventType::AutoMerge) || LuckyEventManager::IsPaused() ||
	    WidgetCandy::Current())
		return false;
	Ptr<Candy> first, second;
	for (size_t i = 0; i < m_widgets_board_socket.size(); ++i) {
		const auto candy = mergeable_candy(m_widgets_board_socket[i]);
		if (!candy || (first && candy->Level() >= first->Level())) continue;
		for (size_t k = i + 1; k < m_widgets_board_socket.size(); ++k) {
			const auto other = mergeable_candy(m_widgets_board_socket[k]);
			if (!other || other->Level() != candy->Level()) continue;
			first = candy;
			second = other;
			break;
		}
	}
	return first && BoardManager::move_object(second, BoardManager::get_socket(first));
}

} // namespace game
