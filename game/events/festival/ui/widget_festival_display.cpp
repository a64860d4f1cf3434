#include "game/events/festival/ui/widget_festival_display.h"

#include "framework/net/downloads/download_manager.h"
#include "game/events/festival/festival_manager.h"

namespace game {

void WidgetFestivalDisplay::populate(const std::string& text)
{
	WidgetEnumDisplay::populate(FestivalManager::FeatureState(), text);
	load_decorations();
}

// Does not go through populate(), whose show() would ask for another refresh.
void WidgetFestivalDisplay::refresh()
{
	m_value = FestivalManager::FeatureState();
	if (m_value == INVALID) return dismiss_all();
	for (Display& display : m_displays) display.show(m_value, m_text);
}

void WidgetFestivalDisplay::load_decorations()
{
	if (!is_enabled()) return;
	for (const Display& display : m_displays)
		for (const Ptr<DecorationAttachPoint>& point : display.Decorations())
			if (point->Target() && point->Target()->active_in_hierarchy()) point->load(this);
}

void WidgetFestivalDisplay::add_listeners()
{
	WidgetEnumDisplay::add_listeners();
	listen<&WidgetFestivalDisplay::refresh>(hadrix::DownloadManager::on_bundle_load_succeeded_event);
	listen<&WidgetFestivalDisplay::refresh>(FestivalManager::on_festival_state_changed_event);
}

void WidgetFestivalDisplay::on_enable()
{
	WidgetEnumDisplay::on_enable();
	load_decorations();
}

void WidgetFestivalDisplay::on_disable()
{
	WidgetEnumDisplay::on_disable();
	for (const Display& display : m_displays)
		for (const Ptr<DecorationAttachPoint>& point : display.Decorations()) point->return_to_pool();
}

} // namespace game
