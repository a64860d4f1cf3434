/*
 * Fills the confirmation popup with the rating texts and the action to run on confirming.
 */
#include "game/ads/ui/popup_rate_us.h"

#include "engine/content/texts.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using engine::Texts;

// The player counts as having rated from the moment of confirming, whatever they then do in the
// store.
static void open_store_page()
{
	InternalInterstitialRateUs::set_rated();
	UIManager::open_url(Main::AppStoreURL());
}

void PopupRateUs::show(const Arguments& arguments)
{
	invoke_show(engine::Callback(&open_store_page), {},
	            {Texts::get("TITLE_RATE_US"), Texts::get("DESCRIPTION_RATE_US_00"),
	             Texts::get("DESCRIPTION_RATE_US_01"), EnumHelper::get_enum(arguments, UISource::Invalid)});
}

} // namespace game
