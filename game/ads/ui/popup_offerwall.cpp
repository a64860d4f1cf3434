/*
 * Runs the offerwall popup through its states and keeps one pending request, in static members,
 * until the popup can open. A completed offerwall stores a request in the Pending state, and
 * show_if_pending() uses it up and opens the popup with that type and state. While the popup
 * listens, a change that leaves points to collect switches it to Points, where collecting pays
 * premium currency and closes it.
 */
#include "game/ads/ui/popup_offerwall.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rules/source_rules.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using hadrix::ABVariables;
using UIHelper::set_displayed;

// ---- Waiting for a free moment

void PopupOfferwall::set_pending(IncentType type, State state)
{
	// A rejected call leaves an earlier request in place, while a valid one replaces it.
	if (type == IncentType::Invalid || state == State::Invalid) return;
	s_pending_type = type;
	s_pending_state = state;
}

void PopupOfferwall::clear_pending()
{
	s_pending_type = IncentType::Invalid;
	s_pending_state = State::Invalid;
}

bool PopupOfferwall::show_if_pending(UISource source)
{
	const IncentType type = s_pending_type;
	const State state = s_pending_state;
	// Clearing comes before the checks, so a request is used up even when it is refused below.
	clear_pending();
	if (type == IncentType::Invalid) return false;
	// A Points request whose points are gone is dropped, as the popup would have nothing to pay.
	if (state == State::Points && !IncentivizeManager::has_points(type)) return false;
	PopupManager::show<PopupOfferwall>({type, state, source});
	return true;
}

// ---- Showing

void PopupOfferwall::show(const Arguments& arguments)
{
	m_incent_type = EnumHelper::get_enum(arguments, IncentType::Invalid);
	const bool has_points = IncentivizeManager::has_points(m_incent_type);
	// A state in the arguments wins, and the points only choose the fallback. With 50 points
	// waiting, no state gives Points, but an explicit Failed stays Failed.
	m_state = EnumHelper::get_enum(arguments, has_points ? State::Points : State::Default);
	PopupBase::show(arguments);
}

void PopupOfferwall::on_show_start()
{
	PopupBase::on_show_start();
	if (m_incent_type == IncentType::Invalid) return dismiss(UISource::NullReference);
	refresh();
}

void PopupOfferwall::refresh()
{
	set_displayed(m_display_default, m_state == State::Default || m_state == State::Interstitial);
	set_displayed(m_display_failed, m_state == State::Failed);
	set_displayed(m_display_pending, m_state == State::Pending);
	set_displayed(m_display_points, m_state == State::Points);
	if (const double points = IncentivizeManager::get_points(m_incent_type); points > 0)
		UIHelper::set_value(m_label_points, points);
}

void PopupOfferwall::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupOfferwall::on_points_changed_listener>(IncentivizeManager::on_points_changed_event);
}

void PopupOfferwall::on_points_changed_listener()
{
	// A change that leaves no points keeps the current state and amount on display.
	if (!IncentivizeManager::has_points(m_incent_type)) return;
	m_state = State::Points;
	refresh();
}

// ---- The player's choices

void PopupOfferwall::on_collect_click()
{
	if (IsDismissInProgress()) return;
	float duration = 0;
	if (IncentivizeManager::has_points(m_incent_type)) {
		disable_input(this);
		FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Premium);
		const double amount = IncentivizeManager::collect_points(m_incent_type);
		duration = FlyoffManager::show_flyoffs(this, CurrencyType::Premium, amount, m_flyoff_origin,
		                                       /*show_text=*/true, /*add_duration_text=*/false);
	}
	// With nothing to collect, the duration is still 0 and the popup does not wait for flyoffs.
	wait_to_dismiss(duration, UISource::PopupOfferwallListenerCurrency);
}

void PopupOfferwall::on_support_click()
{
	// Any type that is not ironSource gets the Tapjoy address. If the address is empty, the popup
	// still closes but no page opens.
	const std::string url = EnumHelper::is_iron_source(m_incent_type)
	                            ? ABVariables::OFFERWALL_IRON_SOURCE_SUPPORT_URL.Value()
	                            : ABVariables::OFFERWALL_TAPJOY_SUPPORT_URL.Value();
	dismiss(UISource::PopupOfferwallPointsButtonSupport);
	if (!url.empty()) UIManager::open_url(url);
}

bool PopupOfferwall::on_incent_complete(IncentType type, int32_t points)
{
	// An offerwall type with at least 1 point is accepted. A video type or 0 points returns false
	// and leaves the pending request untouched.
	if (points < 1 || !EnumHelper::is_offerwall(type)) return false;
	set_pending(type, State::Pending);
	return true;
}

} // namespace game
