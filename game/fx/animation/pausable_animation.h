// Base of the animation controllers that freeze their clips while the game is paused.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/base/listening.h"

namespace game {

class PausableAnimation : public Listening<hadrix::CoroutineBehaviour> {
	COMPONENT(PausableAnimation, hadrix::CoroutineBehaviour)

	void add_listeners();
	void remove_listeners() { stop_listening(); }

protected:
	virtual void set_frozen(bool is_frozen) = 0; // called only while the component is enabled
	void on_enable() override { add_listeners(); }
	void on_disable() override { remove_listeners(); }

private:
	void on_main_pause_listener() { set_frozen(true); }
	void on_main_unpause_listener() { set_frozen(false); }
};

} // namespace game
