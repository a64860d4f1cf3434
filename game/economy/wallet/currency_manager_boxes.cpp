// The currency boxes of the board.
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/save/save_slots.h"

namespace game {

static SaveSlots<CurrencyBox> s_currency_boxes{"CurrencyManager::NumHexValuesCurrencyBox"};

int32_t CurrencyManager::NumHexValuesCurrencyBox() { return s_currency_boxes.count(); }

void CurrencyManager::setup_currency_boxes()
{
	// The second function tests a restored box: it must stand on the board and hold a valid delta.
	s_currency_boxes.load(
	    [](const std::string& hex) { return CurrencyBox::create(hex); },
	    [](const CurrencyBox& box) { return box.IsOnBoard() && box.CurrencyDelta().IsValid(); });
}

std::shared_ptr<CurrencyBox> CurrencyManager::create_currency_box(const CurrencyDelta& delta)
{
	if (!delta.IsValid()) return nullptr;
	return s_currency_boxes.create([&](const std::string& hex) { return CurrencyBox::create(delta, hex); });
}

std::shared_ptr<CurrencyBox> CurrencyManager::get_currency_box_at_socket(int32_t index)
{
	return s_currency_boxes.find([&](const CurrencyBox& box) { return box.SocketIndex() == index; });
}

std::optional<CurrencyDelta> CurrencyManager::consume(const std::shared_ptr<CurrencyBox>& box)
{
	// Destroying first makes the payout happen once: a second call for the same box fails here and
	// returns nullopt. The caller's pointer keeps the box alive, so its delta can still be read
	// afterwards.
	if (!destroy(box)) return {};
	add_amount(box->CurrencyDelta());
	return box->CurrencyDelta();
}

bool CurrencyManager::destroy(const std::shared_ptr<CurrencyBox>& box)
{
	if (!s_currency_boxes.destroy(box)) return false;
	// The actual removal waits for the next frame, and one call clears the boxes that were
	// destroyed until then.
	wait_to_call(&destroy_pending_currency_boxes, s_wait_to_destroy_currency_boxes);
	return true;
}

void CurrencyManager::destroy_pending_currency_boxes() { s_currency_boxes.destroy_pending(); }

} // namespace game
