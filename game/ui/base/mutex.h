// Counts who keeps something locked: the input of an interface piece, the whole screen, a pause.
#pragma once

#include "engine/core/function.h"
#include "game/base/scene_helpers.h"

#include <string>
#include <vector>

namespace game {

// Nothing to do with threads. The first request locks and the last one unlocks; each counts once, however
// often it was made. A request lapses when its object is hidden or gone or its routine has ended, as soon as
// somebody asks.
class Mutex {
public:
	using Toggle = std::function<void(bool /*is_locked*/)>;
	using KeyValidation = std::function<void(std::vector<std::string>& /*keys*/)>; // drops those that lapsed

	// The owner runs the delayed releases.
	explicit Mutex(engine::Component* owner, Toggle on_toggle = {}, KeyValidation key_validation = {});
	Mutex(const Mutex&) = delete;

	bool IsLocked(); // validates first
	int32_t NumLockRequests() const;
	bool has_key(const std::string& key) const;

	void latch(const engine::Component* requester, engine::RoutineHandle routine); // as long as that runs
	void latch(SceneNode requester);
	// To be started just before the routine that shall hold the lock: locks at once and a frame later ties
	// that to the routine that the source then answers.
	engine::Routine latch(engine::Ref<engine::Component> requester,
	                      std::function<engine::RoutineHandle()> routine_source);
	void release(const engine::Component* requester, engine::RoutineHandle routine);
	void release(SceneNode requester);
	// After the delay, at least a tenth of a second. A new one makes all that are pending wait with it.
	void release(SceneNode requester, float delay) { release(requester, m_coroutine_release, delay); }
	void release(SceneNode requester, engine::RoutineSlot& coroutine, float delay);
	// By key: only where keys are validated, and only by those who know the owner as a T.
	template<class T> void latch(const std::string& key)
	{
		if (is_owner(T::CLASS_NAME)) latch_key(key);
	}
	template<class T> void release(const std::string& key)
	{
		if (!has_key(key))
			validate_requests();
		else if (is_owner(T::CLASS_NAME))
			release_key(key);
	}

	void validate_requests();
	void clear(); // all requests, and tells that it is unlocked in any case
	void exec_callback(bool is_locked);
	void on_stop_all_coroutines(); // of the owner: what waits for its release is released now

private:
	struct RoutineRequest {
		engine::Ref<const engine::Component> requester;
		engine::RoutineHandle routine;
		bool operator==(const RoutineRequest&) const = default;
	};
	bool is_owner(std::string_view class_name) const;
	void latch_key(const std::string& key);
	void release_key(const std::string& key);
	void added();
	void removed(); // something: unlocks when it was the last
	void release_pending();

	engine::Ref<engine::Component> m_owner;
	Toggle m_on_toggle;
	KeyValidation m_key_validation;
	std::vector<RoutineRequest> m_lock_routines;
	std::vector<engine::Ref<engine::SceneObject>> m_lock_objects, m_release_requests;
	std::vector<std::string> m_lock_keys;
	engine::RoutineSlot m_coroutine_release;
};

} // namespace game
