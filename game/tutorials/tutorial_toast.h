// Base of the tutorial steps that point at a toast.
#pragma once

#include "game/tutorials/tutorial_interaction.h"

namespace game {

class ToastBase;

// Ends when any toast is tapped or has left, or when its own toast is no longer relevant.
class TutorialToast : public TutorialInteraction {
	COMPONENT(TutorialToast, TutorialInteraction)

	virtual std::string_view ToastType() const = 0; // the toast's class name

	// Returns whether the player is free, at home, and sees that toast.
	static bool is_toast_ready(std::string_view toast_type);

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_frame(float delta) override;
	engine::SceneObject* get_target_transform() override;

private:
	ToastBase* get_toast() const;
};

} // namespace game
