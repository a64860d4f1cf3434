// The base of the adapters, each of which connects the ad system to one ad network.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/class.h"
#include "engine/objects/record.h"

#include <string>

namespace hadrix {

// An adapter is a record in content/data/AdSystemConfig.xml. It also derives from the interface of each ad
// type that it serves (ad_interfaces.h), and raises that interface's events on the main thread.
class AdWrapperBase : public engine::Record, public engine::Living {
	RECORD(AdWrapperBase, engine::Record)

	// The name under which profiles and event details refer to this adapter.
	virtual std::string get_identity() const { return "undefined"; }
	// Must lead to finish_initialize(), at once or later. The core does not yet listen to the ad events.
	virtual void initialize() {}
	virtual void shutdown() {}
	virtual void enable_test_mode() {}

	void finish_initialize() { on_sdk_initialize_complete(*this); }
	static inline engine::Event<AdWrapperBase&> on_sdk_initialize_complete;
};

} // namespace hadrix
