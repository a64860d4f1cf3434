// Asks the player to confirm an expensive purchase.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/popups/popup_confirmation.h"

namespace game {

class WidgetImage;
class WidgetProductBlob;

// Takes PopupConfirmation's arguments plus the product, which it shows.
class PopupConfirmationProduct : public PopupConfirmation {
	COMPONENT(PopupConfirmationProduct, PopupConfirmation)
	FIELDS(m_widget_product_blob, m_icon_product)

	void show(const Arguments& arguments) override;
	ProductBase* Product() const;
	UISource UISourceConfirm() const override { return UISource::PopupConfirmationProductButtonConfirm; }
	UISource UISourceDecline() const override { return UISource::PopupConfirmationProductButtonDecline; }

protected:
	void invoke_show(ProductBase* product, const Arguments& arguments);
	void on_show_start() override;

private:
	void show_product();

	engine::Ref<WidgetProductBlob> m_widget_product_blob;
	engine::Ref<WidgetImage> m_icon_product; // for goods without a widget, such as a festival's crates
	engine::Ref<ProductBase> m_product;
};

} // namespace game
