// Popups that go away by themselves.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupTimed : public PopupBase {
	COMPONENT(PopupTimed, PopupBase)
	FIELDS(m_dismiss_delay)

protected:
	void on_show_start() override
	{
		PopupBase::on_show_start();
		if (!IsDismissInProgress()) wait_to_dismiss(m_dismiss_delay, UISource::PopupTimedDimissDelay);
	}

	float m_dismiss_delay = 0; // seconds
};

} // namespace game
