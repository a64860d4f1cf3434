// Kinds of promotion that the analytics tell apart. The game has no template for them and never shows them.
#pragma once

#include "game/enums/product_type_iap.h"
#include "game/hud/toasts/toast_base.h"
#include "game/shop/ui/popups/popup_product_pack.h"

namespace game {

class PopupRemoveAds : public PopupProductPack {
	COMPONENT(PopupRemoveAds, PopupProductPack)
	FIELDS(m_product_type)

	ProductTypeIAP ProductType() const { return m_product_type; } // the store offer that it sells

private:
	ProductTypeIAP m_product_type = ProductTypeIAP::Invalid;
};

class ToastCrossPromo : public ToastBase {
	COMPONENT(ToastCrossPromo, ToastBase)

	std::string SaveKeyTimeDismissed() const override { return "ToastCrossPromo::TimeDismissed"; }
	bool is_relevant() override { return false; }
};

} // namespace game
