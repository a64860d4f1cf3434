// Collects status texts from the services, for feedback mails and QA tools.
#pragma once

#include "engine/core/event.h"

#include <map>
#include <string>
#include <vector>

namespace hadrix {

class StatusReport {
public:
	struct Status {
		std::string system_name;
		std::string subsystem_name;
		std::string status;
		std::vector<std::string> additional_files; // paths; empty ones are skipped
	};
	// A callback that returns a Status. Create one with provider<&Class::static_function>() or
	// provider<&Class::method>(object).
	struct Provider {
		engine::Living* object;
		engine::Id life;
		Status (*ask)(engine::Living*);
		bool operator==(const Provider&) const = default;
	};
	template<auto Function> static Provider provider()
	{
		return {nullptr, {}, [](engine::Living*) { return Function(); }};
	}
	template<auto Method> static Provider provider(engine::OwnerOf<Method> object)
	{
		return {object, object->Living::id(),
		        [](engine::Living* o) { return (static_cast<engine::OwnerOf<Method>>(o)->*Method)(); }};
	}

	static void subscribe(const Provider& provider);   // ignores duplicates
	static bool unsubscribe(const Provider& provider); // returns whether it was subscribed

	static void send_system_status_request(); // queries all providers in subscription order
	static void clear();
	static inline engine::Event<> on_clear_report_event;

	using Reports = std::map<std::string, std::map<std::string, std::string>>; // by system and subsystem
	static const Reports& StoredReports() { return s_reports; }
	static const std::vector<std::string>& AdditionalFiles() { return s_additional_files; }

private:
	static std::vector<Provider>& providers();
	static void add_report(const Status& status);
	static inline std::vector<Provider> s_providers;
	static inline std::vector<Provider> s_unit_test_providers;
	static inline Reports s_reports;
	static inline std::vector<std::string> s_additional_files;
};

} // namespace hadrix
