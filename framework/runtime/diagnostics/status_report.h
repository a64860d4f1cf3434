// What the services have to say about their state, gathered for feedback and the testers' tools.
#pragma once

#include "engine/core/event.h"

#include <map>
#include <string>
#include <vector>

namespace hadrix {

class StatusReport {
public:
	struct Status {
		std::string system_name, subsystem_name, status;
		std::vector<std::string> additional_files; // paths; empty ones are passed over
	};
	// Who answers with a status: provider<&ErrorDisplay::on_request_status_listener>(), or an operation of an
	// object with the object.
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

	static void subscribe(const Provider& provider);   // once, however often
	static bool unsubscribe(const Provider& provider); // whether it was there

	static void send_system_status_request(); // asks all, in their order
	static void clear();
	static inline engine::Event<> on_clear_report_event;

	using Reports = std::map<std::string, std::map<std::string, std::string>>; // by system and subsystem
	static const Reports& StoredReports() { return s_reports; }
	static const std::vector<std::string>& AdditionalFiles() { return s_additional_files; }

private:
	static std::vector<Provider>& providers();
	static void add_report(const Status& status);
	static inline std::vector<Provider> s_providers, s_unit_test_providers;
	static inline Reports s_reports;
	static inline std::vector<std::string> s_additional_files;
};

} // namespace hadrix
