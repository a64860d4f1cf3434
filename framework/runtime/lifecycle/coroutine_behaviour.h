// Base of every scene component that hosts timed routines.
#pragma once

#include "engine/objects/component.h"

namespace hadrix {

// Disabling the component stops its routines and calls on_stop_all_coroutines() once.
class CoroutineBehaviour : public engine::Component {
	COMPONENT(CoroutineBehaviour, engine::Component)

	bool is_active(engine::RoutineHandle coroutine) const { return is_hosting(coroutine); }

protected:
	virtual void on_stop_all_coroutines() {}
	void on_routines_stopped() override { on_stop_all_coroutines(); }
};

} // namespace hadrix
