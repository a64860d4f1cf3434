/*
 * Shows the points waiting for one offerwall type, or the default display when there are none, and
 * refreshes whenever the points change. populate() sets the type that both the refresh and the
 * click rely on.
 */
#include "game/ads/ui/widget_offerwall.h"

#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void WidgetOfferwall::populate(game::IncentType type)
{
	m_incent_type = type;
	type == game::IncentType::Invalid ? dismiss() : show();
}

void WidgetOfferwall::refresh()
{
	const double points = IncentivizeManager::get_points(m_incent_type);
	UIHelper::set_value(m_label_points, points);
	UIHelper::set_displayed(m_display_default, points <= 0);
	UIHelper::set_displayed(m_display_points, points > 0);
}

void WidgetOfferwall::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetOfferwall::refresh>(IncentivizeManager::on_points_changed_event);
}

void WidgetOfferwall::on_offerwall_click()
{
	// Waiting points open the popup for collecting. Otherwise the click goes to the UI that holds
	// the widget, and does nothing if there is none.
	if (IncentivizeManager::has_points(m_incent_type))
		PopupManager::show<PopupOfferwall>(
		    {m_incent_type, PopupOfferwall::State::Points, UISource::WidgetOfferwallButtonPopupPoints});
	else if (UIBase* const ui = get_ui_base())
		ui->on_offerwall_click_incent(m_incent_type);
}

} // namespace game
