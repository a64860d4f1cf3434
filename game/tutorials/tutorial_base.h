// Base of all steps of the tutorial.
#pragma once

#include "game/app/validation_behavior.h"

namespace game {

class TutorialBase : public ValidationBehavior {
	COMPONENT(TutorialBase, ValidationBehavior)
	bool IsFirstInChain() const { return class_name().ends_with("00"); }
};

} // namespace game
