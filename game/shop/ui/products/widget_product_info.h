// The information bubble of a pack.
#pragma once

#include "game/ui/widgets/widget_feature_info.h"

namespace game {

class ProductIAP;
class WidgetAnimalInfo;

class WidgetProductInfo : public WidgetFeatureInfo {
	COMPONENT(WidgetProductInfo, WidgetFeatureInfo)
	FIELDS(m_display_animal)

	void populate(const ProductIAP& product); // The text is the product's gems.

private:
	List<WidgetAnimalInfo> m_display_animal;
};

} // namespace game
