#include "game/board/ui/active_board_box.h"

#include "game/animals/eggs/egg.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_board_box.h"
#include "game/board/ui/widget_board_socket.h"

namespace game {

ActiveBoardBox::ActiveBoardBox(WidgetBoardBox* box, WidgetBoardSocket* socket)
    : Box(box), Socket(socket), Opened(box->BoardObject())
{}

bool ActiveBoardBox::IsOpening() const { return Box && Box->IsOpening(); }

bool ActiveBoardBox::is_alive() const
{
	return Box && Socket && Socket->WidgetObject() == Box.get() &&
	       Box->State() == WidgetBoardObjectState::BoxOpening && Box->BoardObject() == Opened;
}

VisualEffectType ActiveBoardBox::get_visual_effect_type() const
{
	// Placeholder: the opening effect of an egg box, which depends on its EggDefinition.
	if (Candy)
		return Candy->CandySource() == CandySource::Replacement ? VisualEffectType::CandyBoxOpenedReplacement
		                                                        : VisualEffectType::CandyBoxOpened;
	if (CurrencyDelta) return VisualEffectType::CurrencyBoxOpened;
	if (Egg) return VisualEffectType::EggBoxOpened_01_02;
	return VisualEffectType::Invalid;
}

} // namespace game
