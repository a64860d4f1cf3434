// Announces the sale on gems and counts it down.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupCurrencyPremiumSale : public PopupBase {
	COMPONENT(PopupCurrencyPremiumSale, PopupBase)
	FIELDS(m_label_timer)
	ACTIONS(on_get_click)

	void on_get_click();

protected:
	void on_show_start() override;
	double get_timer_seconds(Label label) override;
	void on_timer_complete(Label label) override;

private:
	Label m_label_timer;
};

} // namespace game
