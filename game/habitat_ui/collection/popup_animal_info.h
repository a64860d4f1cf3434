// Tells about a species and the egg that hatches it.
#pragma once

#include "game/enums/animal_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class AnimalDefinition;
class WidgetAnimalInfo;
class WidgetEggInfo;

// Shown with an Animal, an AnimalDefinition or an AnimalType, and a UISource.
class PopupAnimalInfo : public PopupBase {
	COMPONENT(PopupAnimalInfo, PopupBase)
	FIELDS(m_widget_animal_info, m_display_hybrid, m_display_other, m_widget_egg_info)

	void show(const Arguments& arguments) override;
	// The card prefers the animal; the texts and the egg prefer the definition.
	void invoke_show(const Ptr<Animal>& animal, const Ptr<AnimalDefinition>& definition,
	                 AnimalType animal_type, const Arguments& arguments);
	UISource UISourceDismiss() const override { return UISource::PopupAnimalInfoButtonDismiss; }

protected:
	void on_show_start() override;

private:
	void populate_card();

	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<engine::SceneObject> m_display_hybrid;
	engine::Ref<engine::SceneObject> m_display_other;
	engine::Ref<WidgetEggInfo> m_widget_egg_info;

	Ptr<Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
	AnimalType m_animal_type = AnimalType::Invalid;
};

} // namespace game
