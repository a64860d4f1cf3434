// Screenshot samples of the animal gacha.
#include "app/samples.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"

namespace game {

// Sets the bronze gacha tokens to exactly three, whatever the player held before, since the animal
// gacha screen is given no arguments.
static Arguments three_tickets()
{
	CurrencyManager::set_amount(CurrencyType::TokenGachaBronze, 3, CurrencySource::Debug);
	return {};
}
static const Sample s_animal_gacha{ScreenAnimalGacha::CLASS_NAME, &three_tickets};

} // namespace game
