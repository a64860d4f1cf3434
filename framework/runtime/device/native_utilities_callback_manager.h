// Receives messages from the platform plugins, on the main thread.
#pragma once

#include "engine/objects/action.h"
#include "engine/objects/component.h"

namespace hadrix {

class NativeUtilitiesCallbackManager : public engine::Component {
	COMPONENT(NativeUtilitiesCallbackManager, engine::Component)

	static NativeUtilitiesCallbackManager& Instance(); // created on first use; survives scene changes

	// Called when a native dialog button is pressed. request_id is a decimal number.
	void on_dialog_positive_button(const std::string& request_id);
	void on_dialog_negative_button(const std::string& request_id);
	ACTIONS(on_dialog_positive_button, on_dialog_negative_button)

private:
	static inline engine::Ref<NativeUtilitiesCallbackManager> s_instance;
};

} // namespace hadrix
