// Hands the player a refund of premium currency.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

#include <optional>

namespace game {

// Shown with the amount, an integer, and a source. To grant a refund, set Pending and queue the pending
// popups.
class PopupCurrencyPremiumRefund : public PopupBase {
	COMPONENT(PopupCurrencyPremiumRefund, PopupBase)
	FIELDS(m_label_refund, m_flyoff_origin)
	ACTIONS(on_claim_click)

	static inline int32_t Pending = 0; // premium currency
	static bool IsPending() { return Pending > 0; }
	static bool show_if_pending(UISource source);

	void show(const Arguments& arguments) override;
	void on_claim_click();
	bool navigate_backwards() override; // Claims, because the refund is not offered again.
	bool IsDisssButtonRequired() const override { return false; }

protected:
	void on_show_start() override;

private:
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	Label m_label_refund;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	std::optional<CurrencyDelta> m_refund; // Empty once it is paid.
};

} // namespace game
