// Base of all steps of the tutorial.
#pragma once

#include "game/ui/base/ui_base.h"

namespace game {

class TutorialBase : public UIBase {
	COMPONENT(TutorialBase, UIBase)
	bool IsFirstInChain() const { return class_name().ends_with("00"); }
	static inline engine::Event<TutorialBase*> on_tutorial_show_event, on_tutorial_dismiss_event;
};

} // namespace game
