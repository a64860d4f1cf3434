// Shows an animal beside its next stage, and sells the evolution.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/popups/popup_products.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class AnimalDefinition;
class WidgetAnimalInfo;
class WidgetCurrency;
class WidgetProductAnimalEvolve;

// Shown with an Animal and a UISource. A purchase leads on to ScreenAnimalEvolve.
class PopupProductAnimalEvolve : public PopupProducts {
	COMPONENT(PopupProductAnimalEvolve, PopupProducts)
	FIELDS(m_widget_currency, m_widget_product, m_widget_animal_info_left, m_widget_animal_info_right)
	ACTIONS(on_currency_treat_click)

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<game::Animal>& animal, const Arguments& arguments);
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // The next stage.
	UISource UISourceDismiss() const override { return UISource::PopupProductAnimalEvolveButtonDismiss; }

	void on_purchase_complete(ProductBase* product, bool is_success) override;
	void on_currency_treat_click();

protected:
	void cache_products() override;
	void refresh_description() override;
	void on_show_start() override;

private:
	engine::Ref<WidgetCurrency> m_widget_currency; // The player's treats.
	engine::Ref<WidgetProductAnimalEvolve> m_widget_product;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_left;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_right;

	Ptr<game::Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
};

} // namespace game
