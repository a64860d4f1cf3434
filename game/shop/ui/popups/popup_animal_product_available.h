// Tells the player that the shop now sells an animal.
#pragma once

#include "game/ui/base/popup_base.h"
#include "game/util/ptr.h"

namespace game {

class AnimalDefinition;
class WidgetAnimalInfo;

// Shown with the animal's definition and a source.
class PopupAnimalProductAvailable : public PopupBase {
	COMPONENT(PopupAnimalProductAvailable, PopupBase)
	FIELDS(m_widget_animal)
	ACTIONS(on_shop_click)

	const Ptr<AnimalDefinition>& Definition() const { return m_definition; }
	bool IsDeclined() const { return m_is_declined; } // The player closed it with the dismiss button.

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<AnimalDefinition>& definition, const Arguments& arguments);
	void on_dismiss_click() override;
	void on_shop_click();

protected:
	void on_show_start() override;

private:
	engine::Ref<WidgetAnimalInfo> m_widget_animal;
	Ptr<AnimalDefinition> m_definition;
	bool m_is_declined = false;
};

} // namespace game
