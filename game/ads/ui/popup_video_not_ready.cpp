/*
 * Shows the notice once for a raised flag, which is lowered even when a pending offerwall popup
 * takes precedence, so the notice is then dropped and not postponed.
 */
#include "game/ads/ui/popup_video_not_ready.h"

#include "game/ads/ui/popup_offerwall.h"
#include "game/ui/managers/popup_manager.h"

#include <utility>

namespace game {

bool PopupVideoNotReady::show_if_pending(UISource source)
{
	if (!std::exchange(IsPending(), false) || PopupOfferwall::PendingIncentType() != IncentType::Invalid)
		return false;
	PopupManager::show<PopupVideoNotReady>({source});
	return true;
}

} // namespace game
