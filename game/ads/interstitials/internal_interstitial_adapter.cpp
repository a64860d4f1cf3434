/*
 * Answers the ad system's load and show requests with the game's own promotions and reports each
 * outcome through the interstitial events. Lookups use AdManager's active placement, so the
 * placement id passed in plays no part. show() remembers the popup's name and the alias, and the
 * dismiss listener later matches a closing popup against that name to report the dismissal under
 * the same alias.
 */
#include "game/ads/interstitials/internal_interstitial_adapter.h"

#include "framework/ads/ad_system_core.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "game/ads/ad_manager.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ui/base/popup_base.h"

namespace game {

using hadrix::AdSystemCore;

void InternalInterstitialAdapter::initialize()
{
	PopupBase::on_popup_dismiss_event.add<&InternalInterstitialAdapter::on_popup_dismiss_listener>(this);
	finish_initialize();
}

std::string InternalInterstitialAdapter::build_details(const std::string& placement_alias) const
{
	return hadrix::MiniJsonExtensions::to_json(
	           engine::ValueMap{{AdSystemCore::JSON_KEY_PROVIDER_NAME, get_identity()},
	                            {AdSystemCore::JSON_KEY_PLACEMENT_ALIAS, placement_alias}})
	    .value_or("");
}

bool InternalInterstitialAdapter::has_cached(const std::string&)
{
	return InternalInterstitial::find_available(AdManager::ActivePlacement());
}

void InternalInterstitialAdapter::cache(const std::string& placement_alias, const std::string& placement_id)
{
	(has_cached(placement_id) ? InterstitialLoadedEvent
	                          : InterstitialFailedToLoadEvent)(build_details(placement_alias));
}

void InternalInterstitialAdapter::show(const std::string& placement_alias, const std::string&)
{
	InternalInterstitial* const promotion =
	    InternalInterstitial::find_available(AdManager::ActivePlacement());
	if (!promotion) return InterstitialFailedToLoadEvent(build_details(placement_alias));
	// Both members are set before the popup opens, so that a dismissal during the call below would
	// already match.
	m_popup_name = promotion->PopupName();
	m_placement_alias = placement_alias;
	promotion->show(AdManager::ActivePlacement());
	InterstitialDisplayedEvent(build_details(placement_alias));
}

void InternalInterstitialAdapter::on_popup_dismiss_listener(PopupBase* popup)
{
	if (!popup || popup->class_name() != m_popup_name) return;
	// With the name cleared, later dismissals of the same popup are not reported until show() sets
	// it again.
	m_popup_name.clear();
	InterstitialDismissedEvent(build_details(m_placement_alias));
}

} // namespace game
