// Offers one pack.
#pragma once

#include "game/enums/product_type_iap.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class ProductPack;
class WidgetProductPack;

// Shown with the pack and a source.
class PopupProductPack : public PopupBase {
	COMPONENT(PopupProductPack, PopupBase)
	FIELDS(m_widget_pack)

	ProductPack* Product() const;
	bool IsDeclined() const { return m_is_declined; } // The player closed it with the dismiss button.

	void show(const Arguments& arguments) override;
	void invoke_show(ProductPack* pack, const Arguments& arguments);
	void on_dismiss_click() override;
	UISource UISourceDismiss() const override { return UISource::PopupProductPackButtonDismiss; }

protected:
	void on_show_start() override;

private:
	engine::Ref<WidgetProductPack> m_widget_pack;
	engine::Ref<ProductPack> m_product;
	bool m_is_declined = false;
};

// Presents a pack as a way to more profit. Shown with a gem product that is no pack, it closes at once.
class PopupProfitBoostProduct : public PopupProductPack {
	COMPONENT(PopupProfitBoostProduct, PopupProductPack)

	static game::ProductTypeIAP ProductTypeIAP() { return s_product_type; } // of the last show
	void show(const Arguments& arguments) override;

private:
	static inline game::ProductTypeIAP s_product_type = game::ProductTypeIAP::Invalid;
};

} // namespace game
