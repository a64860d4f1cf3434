#include "game/shop/ui/popups/popup_animal_product_available.h"

#include "game/animals/animal_definition.h"
#include "game/enums/product_type.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void PopupAnimalProductAvailable::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<AnimalDefinition>(arguments), arguments);
}

void PopupAnimalProductAvailable::invoke_show(const Ptr<AnimalDefinition>& definition,
                                              const Arguments& arguments)
{
	m_definition = definition;
	m_is_declined = false;
	PopupBase::show({QuibHelper::get_bool(arguments, -1, /*default_value=*/false), arguments});
}

void PopupAnimalProductAvailable::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_definition) return dismiss(UISource::PopupAnimalProductAvailable);
	if (m_widget_animal) m_widget_animal->populate(m_definition);
}

void PopupAnimalProductAvailable::on_dismiss_click()
{
	m_is_declined = true;
	PopupBase::on_dismiss_click();
}

void PopupAnimalProductAvailable::on_shop_click()
{
	constexpr UISource SOURCE = UISource::PopupAnimalProductAvailableButton;
	dismiss(SOURCE);
	ScreenManager::show<ScreenShop>({ProductType::Animal, SOURCE});
}

} // namespace game
