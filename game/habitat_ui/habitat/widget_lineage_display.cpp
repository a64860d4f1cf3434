#include "game/habitat_ui/habitat/widget_lineage_display.h"

#include "framework/net/downloads/download_manager.h"
#include "game/animals/habitats/lineage_manager.h"

namespace game {

void WidgetLineageDisplay::show(LineageType lineage_type)
{
	WidgetBase::show();
	apply(lineage_type);
}

void WidgetLineageDisplay::on_show_start()
{
	WidgetBase::on_show_start();
	apply(LineageManager::ActiveLineageType());
}

void WidgetLineageDisplay::apply(LineageType lineage_type)
{
	if (m_is_hidden_until_unlocked && !LineageManager::is_lineage_unlocked(lineage_type)) return dismiss();
	for (const LineageDisplay& entry : m_displays)
		for (const auto& display : entry.Displays())
			if (display) display->set_active(entry.LineageType() == lineage_type);
}

void WidgetLineageDisplay::on_dismiss_start()
{
	for (const LineageDisplay& entry : m_displays)
		for (const auto& display : entry.Displays())
			if (display) display->set_active(false);
}

void WidgetLineageDisplay::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetLineageDisplay::on_bundle_loaded_listener>(
	    hadrix::DownloadManager::on_bundle_load_succeeded_event);
}

} // namespace game
