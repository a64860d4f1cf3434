// Asks the player to confirm an expensive purchase.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/popups/popup_confirmation.h"

namespace game {

class WidgetImage;
class WidgetProductBlob;
class WidgetTierType;

// Takes PopupConfirmation's arguments plus the product, which it shows.
class PopupConfirmationProduct : public PopupConfirmation {
	COMPONENT(PopupConfirmationProduct, PopupConfirmation)
	FIELDS(m_widget_product_blob, m_widget_tier_type, m_icon_product)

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
	// For goods without a widget of their own: those of a tier, such as a festival's crates, and all others.
	engine::Ref<WidgetTierType> m_widget_tier_type;
	engine::Ref<WidgetImage> m_icon_product;
	engine::Ref<ProductBase> m_product;
};

} // namespace game
