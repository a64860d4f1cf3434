// A list of one-shot callbacks that wait for the same result.
#pragma once

#include "framework/runtime/lifecycle/callbacks.h"

#include <utility>

namespace hadrix {

// Each callback is called once, unless its owner has been destroyed. Callbacks without an owner always run.
template<class... A> class WaitingCallbacks : public Callbacks<A...> {
public:
	// Calls and removes all callbacks. Callbacks added during the call wait for the next one.
	void operator()(A... answer) { this->call(std::exchange(this->m_listeners, {}), answer...); }
};

} // namespace hadrix
