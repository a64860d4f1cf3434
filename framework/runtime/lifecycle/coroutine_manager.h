// Runs the timed routines of plain objects, each under its owner and a name.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"

#include <exception>
#include <list>
#include <string>

namespace hadrix {

class CoroutineManager : public CoroutineBehaviour {
	COMPONENT(CoroutineManager, CoroutineBehaviour)
	static constexpr const char* COROUTINE_MANAGER_NAME = "GlobalCoroutineManager";

	static CoroutineManager& Instance();

	// False, and nothing started, while a routine of that owner and name still runs.
	bool start_coroutine(const void* calling_object, const std::string& coroutine_name,
	                     engine::Routine routine);
	void stop_coroutine(const void* calling_object, const std::string& coroutine_name);
	void stop_all_coroutines();
	bool is_running(const void* calling_object, const std::string& coroutine_name) const;

private:
	struct Named {
		const void* owner;
		std::string name;
		engine::RoutineHandle routine;
	};
	std::list<Named> m_named; // entries of ended routines are dropped at the next start
	static inline engine::Ref<CoroutineManager> s_instance;
};

// Runs a routine and keeps the failure of any of its steps instead of letting it escape.
class CoroutineThrowable {
public:
	explicit CoroutineThrowable(engine::Routine source) : m_source(std::move(source)) {}
	engine::Routine coroutine(); // ends with this object's life: keep it until then
	std::exception_ptr CoroutineException;

private:
	engine::Routine m_source;
};

} // namespace hadrix
