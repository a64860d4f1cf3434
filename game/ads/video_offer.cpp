/*
 * Resolves a video offer: the base class guards the state, and the overrides deliver the goods. An
 * override that returns false leaves the offer Incomplete, so it can still be completed, declined
 * or cancelled later. The upgrade offers deliver in both cases, the better candy after the video
 * and the original one on a decline.
 */
#include "game/ads/video_offer.h"

#include "game/board/board_manager.h"
#include "game/board/candy_box.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/ui/base/ui_base.h"

namespace game {

bool VideoOffer::complete(int32_t points)
{
	if (m_state != State::Incomplete) return false;
	// This failure is final: the state leaves Incomplete, and on_complete() is not called.
	if (points < 1) {
		m_state = State::Failure;
		return false;
	}
	if (!on_complete()) return false;
	m_state = State::Success;
	return true;
}

bool VideoOffer::decline()
{
	if (m_state != State::Incomplete || !on_decline()) return false;
	m_state = State::Declined;
	return true;
}

bool VideoOffer::cancel()
{
	if (m_state != State::Incomplete) return false;
	m_state = State::Declined;
	return true;
}

bool VideoOfferCandy::on_complete()
{
	if (!Definition) return false;
	BoardManager::create_candy_boxes(Definition, Amount, CandySource);
	return true;
}

bool VideoOfferCandyUpgrade::on_complete()
{
	using enum game::CandySource;
	return purchase(DefinitionUpgrade, CandySource == QuickBuy ? VideoUpgradeQuickBuy : VideoUpgradeProduct);
}

bool VideoOfferCandyUpgrade::on_decline() { return purchase(Definition, CandySource); }

bool VideoOfferCandyUpgrade::purchase(const std::shared_ptr<CandyDefinition>& delivered,
                                      game::CandySource source)
{
	// The original definition is passed either way, which keeps its price; only the delivered
	// candy and the source differ.
	return Product && Product->purchase_upgraded(Definition, delivered, {Buyer, source});
}

bool VideoOfferCandyBoxUpgrade::on_complete()
{
	// Must be read while the box is still on the board, because the new box goes into the same
	// socket.
	BoardSocket* const socket = BoardManager::get_socket(CandyBox);
	if (!BoardManager::remove(CandyBox)) return false;
	BoardManager::create_candy_box(socket, DefinitionUpgrade, game::CandySource::VideoUpgradeAccept);
	// The first box took the old socket, so an Amount of 3 leaves 2 to place here.
	BoardManager::create_candy_boxes(DefinitionUpgrade, Amount - 1, game::CandySource::VideoUpgradeAccept);
	return true;
}

bool VideoOfferCandyBoxUpgrade::on_decline()
{
	BoardSocket* const socket = BoardManager::get_socket(CandyBox);
	if (!BoardManager::remove(CandyBox)) return false;
	return bool(BoardManager::create_candy_box(socket, Definition, game::CandySource::VideoUpgradeDecline));
}

} // namespace game
