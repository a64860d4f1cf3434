// An animal's card on its way across the screen.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

class WidgetAnimalInfo;

class FlyoffAnimalInfo : public FlyoffBase {
	COMPONENT(FlyoffAnimalInfo, FlyoffBase)
	FIELDS(m_widget_animal_info)

	void populate(const engine::Value& data) override; // An Animal, an AnimalDefinition or an AnimalType.

private:
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
};

} // namespace game
