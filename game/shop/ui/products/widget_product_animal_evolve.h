// Offers or sells the evolution of one animal.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class AnimalDefinition;

// On the animal's page it shows one of three state buttons, of which the preview opens the popup. In the
// popup it shows a purchase button.
class WidgetProductAnimalEvolve : public WidgetProductStandard {
	COMPONENT(WidgetProductAnimalEvolve, WidgetProductStandard)
	FIELDS(m_widget_button_preview, m_widget_button_locked, m_widget_button_maxed, m_label_locked)
	ACTIONS(on_preview_click, on_locked_click, on_maxed_click)

	using WidgetProductStandard::populate;
	void populate(const Ptr<game::Animal>& animal); // Dismisses it for null, or while evolution is locked.
	void refresh() override;
	void refresh_buttons() override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductAnimalEvolve; }

	const Ptr<game::Animal>& Animal() const { return m_animal; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // Null at the last stage.

	void purchase(const Arguments& arguments) override;
	void on_purchase_unavailable_click() override;
	void on_preview_click();
	void on_locked_click();
	void on_maxed_click();

protected:
	void refresh_price() override;
	void add_listeners() override;

private:
	std::string get_error_text() const; // Why the animal cannot evolve; empty if it can.
	void on_currency_treat_changed_listener() { refresh(); }

	engine::Ref<WidgetButton> m_widget_button_preview;
	engine::Ref<WidgetButton> m_widget_button_locked;
	engine::Ref<WidgetButton> m_widget_button_maxed;
	Label m_label_locked;

	Ptr<game::Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
};

} // namespace game
