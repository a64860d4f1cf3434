// A widget that only comes and goes.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetStub : public WidgetBase {
	COMPONENT(WidgetStub, WidgetBase)
};

} // namespace game
