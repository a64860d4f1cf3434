// A product for money.
#pragma once

#include "game/base/validation_behavior.h"
#include <string>

namespace game {

class ProductIAP : public ValidationBehavior {
	COMPONENT(ProductIAP, ValidationBehavior)
	std::string OfferID() const { return {}; } // of the store; empty when it is not for sale there
};

} // namespace game
