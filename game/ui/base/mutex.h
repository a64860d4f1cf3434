// Counts the requests that keep something locked: the input of an interface piece, the whole screen, a pause.
#pragma once

#include "engine/core/function.h"
#include "game/base/scene_node.h"
#include "game/ui/base/scoped_lock.h"

#include <string>
#include <vector>

namespace game {

// Not a thread mutex. The first request locks and the last release unlocks; repeating a request has no
// effect. A request is tied to an object, a routine, a key or a ScopedLock. validate_requests() drops those
// whose object is inactive or destroyed, or whose routine has ended.
class Mutex {
public:
	using Toggle = std::function<void(bool /*is_locked*/)>;
	using KeyValidation = std::function<void(std::vector<std::string>& /*keys*/)>; // erases lapsed keys

	// The owner runs the delayed releases.
	explicit Mutex(engine::Component* owner, Toggle on_toggle = {}, KeyValidation key_validation = {});
	Mutex(const Mutex&) = delete;
	~Mutex() { detach_scopes(); }

	bool IsLocked(); // validates first
	int32_t NumLockRequests() const;
	bool has_key(const std::string& key) const;

	void latch(const engine::Component* requester, engine::RoutineHandle routine); // until the routine ends
	void latch(SceneNode requester);
	// Start this just before the routine that should hold the lock. It locks at once, and one frame later
	// ties the request to the routine that routine_source returns.
	engine::Routine latch(engine::Ref<engine::Component> requester,
	                      std::function<engine::RoutineHandle()> routine_source);
	void release(const engine::Component* requester, engine::RoutineHandle routine);
	void release(SceneNode requester);
	// Releases after `delay` seconds (at least 0.1). A new call postpones all pending releases to its time.
	void release(SceneNode requester, float delay) { release(requester, m_coroutine_release, delay); }
	void release(SceneNode requester, engine::RoutineSlot& coroutine, float delay);
	// Requests by key. Ignored unless the mutex has a key validation and its owner is a T.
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
	void clear(); // drops all requests and always reports "unlocked"
	void exec_callback(bool is_locked);
	void on_stop_all_coroutines(); // called by the owner; performs the delayed releases now

private:
	friend class ScopedLock;
	struct RoutineRequest {
		engine::Ref<const engine::Component> requester;
		engine::RoutineHandle routine;
		bool operator==(const RoutineRequest&) const = default;
	};
	bool is_owner(std::string_view class_name) const;
	void latch_key(const std::string& key);
	void release_key(const std::string& key);
	void added();
	void removed(); // reports "unlocked" if no request is left
	void release_pending();
	void release_scope(ScopedLock& scope);
	void detach_scopes();

	engine::Ref<engine::Component> m_owner;
	Toggle m_on_toggle;
	KeyValidation m_key_validation;
	std::vector<RoutineRequest> m_lock_routines;
	std::vector<engine::Ref<engine::SceneObject>> m_lock_objects;
	std::vector<engine::Ref<engine::SceneObject>> m_release_requests;
	std::vector<std::string> m_lock_keys;
	std::vector<ScopedLock*> m_lock_scopes;
	engine::RoutineSlot m_coroutine_release;
};

} // namespace game
