/*
 * Providers register a callback, and a request asks them in turn and files each valid answer by
 * system and subsystem. Status texts are rebuilt by each request, while file paths accumulate
 * until clear(). Unit tests get their own provider list through providers(), but the collected
 * results are shared by both modes.
 */
#include "framework/runtime/diagnostics/status_report.h"

#include "engine/core/log.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"

#include <algorithm>

namespace hadrix {

std::vector<StatusReport::Provider>& StatusReport::providers()
{
	return UnitTestManager::IsUnitTestingActive() ? s_unit_test_providers : s_providers;
}

void StatusReport::subscribe(const Provider& provider)
{
	if (!std::ranges::count(providers(), provider)) providers().push_back(provider);
}

bool StatusReport::unsubscribe(const Provider& provider) { return std::erase(providers(), provider) != 0; }

void StatusReport::send_system_status_request()
{
	s_reports.clear();
	// Works on a copy, since a provider may subscribe or unsubscribe while it is asked. A null
	// object marks a static function, which has no lifetime to check.
	for (const Provider& provider : std::vector(providers()))
		if (!provider.object || engine::Living::is_alive(provider.life))
			engine::guarded(provider.object, [&] { add_report(provider.ask(provider.object)); });
}

void StatusReport::add_report(const Status& status)
{
	if (status.system_name.empty() || status.subsystem_name.empty())
		return engine::log_error("StatusReport: add_report: Invalid report provided.");
	// A later report for the same pair overwrites the earlier text. An empty status stores no text
	// but can still contribute files.
	if (!status.status.empty()) s_reports[status.system_name][status.subsystem_name] = status.status;
	for (const std::string& file : status.additional_files)
		if (!file.empty() && !std::ranges::count(s_additional_files, file))
			s_additional_files.push_back(file);
}

void StatusReport::clear()
{
	s_reports.clear();
	s_additional_files.clear();
	on_clear_report_event();
}

} // namespace hadrix
