// A widget with no behaviour beyond showing and dismissing.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetStub : public WidgetBase {
	COMPONENT(WidgetStub, WidgetBase)
};

} // namespace game
