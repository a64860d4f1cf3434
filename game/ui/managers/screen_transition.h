// The card with the title of the screen that is being loaded.
#pragma once

#include "game/ui/base/ui_base.h"

namespace game {

class ScreenBase;

class ScreenTransition : public UIBase {
	COMPONENT(ScreenTransition, UIBase)
	FIELDS(m_label_title)

	void show(const Arguments& arguments) override; // takes the title; ignored if given only one argument

protected:
	void add_listeners() override;

private:
	void on_screen_show_listener(ScreenBase* screen);

	Label m_label_title;
};

} // namespace game
