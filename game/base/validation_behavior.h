// Base of managers, resources, interface pieces, products and sound items.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"

#include <string>

namespace game {

// Components are validated unless their authored data says otherwise. An unvalidated manager does not
// register itself; an unvalidated interface piece dismisses itself when shown.
class ValidationBehavior : public hadrix::CoroutineBehaviour {
	COMPONENT(ValidationBehavior, hadrix::CoroutineBehaviour)
	FIELDS(m_is_validated)

	bool IsValidated() const { return m_is_validated; }
	std::string ClassName() const { return std::string(class_name()); }
	bool IsStubClass() const { return class_name().ends_with("Stub"); }
	virtual bool IsCustomNamed() const { return false; }

protected:
	// Overrides call the base first.
	void on_wake() override {}
	void on_enable() override {}

	bool m_is_validated = true;
};

} // namespace game
