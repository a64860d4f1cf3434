/*
 * Shows a title card and, once a screen other than the map reports that it is shown, starts the
 * card's short delayed dismissal.
 */
#include "game/ui/managers/screen_transition.h"

#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_map.h"
#include "game/ui/base/screen_base.h"

namespace game {

void ScreenTransition::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	// A dismissal still pending from an earlier screen would otherwise close the reopened card.
	stop_wait_to_dismiss();
	if (m_label_title) m_label_title->set_text(QuibHelper::get_string(arguments, -1));
	UIBase::show(arguments);
}

void ScreenTransition::add_listeners()
{
	UIBase::add_listeners();
	listen<&ScreenTransition::on_screen_show_listener>(ScreenBase::on_screen_show_event);
}

void ScreenTransition::on_screen_show_listener(ScreenBase* screen)
{
	if (!screen->is_a(ScreenMap::CLASS_NAME)) wait_to_dismiss(0.1f, UISource::ScreenTransition);
}

} // namespace game
