// Runs routines for objects that are not components. Each routine is keyed by owner and name.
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

	// Returns false and starts nothing if a routine with this owner and name is still running.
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

// Wraps a routine and stores any exception it throws in CoroutineException instead of propagating it.
class CoroutineThrowable {
public:
	explicit CoroutineThrowable(engine::Routine source) : m_source(std::move(source)) {}
	engine::Routine coroutine(); // this object must outlive the returned routine
	std::exception_ptr CoroutineException;

private:
	engine::Routine m_source;
};

} // namespace hadrix
