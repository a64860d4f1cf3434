// Screenshot samples of the board's popups.
#include "app/samples.h"
#include "game/ads/video_offer.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/popup_candy_upgrade.h"

namespace game {

// Builds by hand the video offer that the candy upgrade popup is shown with, so that no offer has
// to come up in play first.
static Arguments candy_upgrade()
{
	const auto offer = std::make_shared<VideoOfferCandyBoxUpgrade>();
	offer->Definition = CandyManager::get_definition(2);
	offer->DefinitionUpgrade = offer->Definition;
	offer->Amount = 16;
	return {offer};
}
static const Sample s_candy_upgrade{PopupCandyUpgrade::CLASS_NAME, &candy_upgrade};

} // namespace game
