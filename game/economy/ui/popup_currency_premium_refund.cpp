/*
 * Moves a premium refund from the static Pending amount into a popup and from there into the
 * wallet. show_if_pending() passes the amount as an argument, show() stores it in m_refund, and a
 * claim empties m_refund, starts the flyoffs and adds the currency.
 */
#include "game/economy/ui/popup_currency_premium_refund.h"

#include "engine/ui/label.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

bool PopupCurrencyPremiumRefund::show_if_pending(UISource source)
{
	if (!IsPending() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	// Reading the amount also clears it: with Pending at 50 the popup gets 50 and Pending becomes
	// 0, so a second call shows nothing.
	PopupManager::show<PopupCurrencyPremiumRefund>({std::exchange(Pending, 0), source});
	return true;
}

void PopupCurrencyPremiumRefund::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	const int32_t amount = QuibHelper::get_int(arguments, /*offset=*/0, /*default_value=*/-1);
	// Filled before the base class shows the popup, because on_show_start() dismisses it when
	// m_refund is empty.
	m_refund.emplace(CurrencyType::Premium, amount, CurrencySource::PushNotificationRefund);
	PopupBase::show(arguments);
}

void PopupCurrencyPremiumRefund::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_refund) return dismiss(UISource::InvalidState); // Reopened after the refund was paid.
	UIHelper::set_value(m_label_refund, m_refund->Amount());
}

void PopupCurrencyPremiumRefund::on_claim_click()
{
	// Emptied before paying, so a repeated click returns below and the refund is added once.
	const std::optional<CurrencyDelta> refund = std::exchange(m_refund, std::nullopt);
	if (!refund) return;
	disable_input(SceneNode(this));
	const float duration = FlyoffManager::show_flyoffs(this, *refund, m_flyoff_origin, /*show_text=*/true,
	                                                   /*add_duration_text=*/false);
	CurrencyManager::add_amount(*refund);
	wait_to_dismiss(duration, UISource::PopupCurrencyPremiumRefundButtonClaim);
}

bool PopupCurrencyPremiumRefund::navigate_backwards()
{
	if (!IsInputDisabled()) on_claim_click();
	return false;
}

} // namespace game
