#include "game/board/ui/active_board_box.h"

#include "game/animals/eggs/egg.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_board_box.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/rules/rarity_rules.h"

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

// The effect goes by the range of rarities, so a hybrid egg shares that of the basic egg with its range.
static VisualEffectType get_opening_effect(const Egg& egg)
{
	switch (EnumHelper::get_egg_type(egg.RarityMin(), egg.RarityMax())) {
	case EggType::Basic_01_02: return VisualEffectType::EggBoxOpened_01_02;
	case EggType::Basic_01_03: return VisualEffectType::EggBoxOpened_01_03;
	case EggType::Basic_01_05: return VisualEffectType::EggBoxOpened_01_05;
	case EggType::Basic_02_05: return VisualEffectType::EggBoxOpened_02_05;
	case EggType::Basic_03_05: return VisualEffectType::EggBoxOpened_03_05;
	default: return VisualEffectType::Invalid;
	}
}

VisualEffectType ActiveBoardBox::get_visual_effect_type() const
{
	if (Candy)
		return Candy->CandySource() == CandySource::Replacement ? VisualEffectType::CandyBoxOpenedReplacement
		                                                        : VisualEffectType::CandyBoxOpened;
	if (CurrencyDelta) return VisualEffectType::CurrencyBoxOpened;
	if (Egg) return get_opening_effect(*Egg);
	if (LuckyEvent) return VisualEffectType::LuckyEventBoxOpened;
	return VisualEffectType::Invalid;
}

} // namespace game
