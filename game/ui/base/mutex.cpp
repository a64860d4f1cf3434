#include "game/ui/base/mutex.h"

#include "engine/core/guarded.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"

#include <algorithm>

namespace game {

Mutex::Mutex(engine::Component* owner, Toggle on_toggle, KeyValidation key_validation)
    : m_owner(owner), m_on_toggle(std::move(on_toggle)), m_key_validation(std::move(key_validation))
{}

bool Mutex::IsLocked()
{
	validate_requests();
	return NumLockRequests() > 0;
}

int32_t Mutex::NumLockRequests() const
{
	return int32_t(m_lock_routines.size() + m_lock_objects.size() + m_lock_keys.size() +
	               m_lock_scopes.size());
}

bool Mutex::has_key(const std::string& key) const
{
	return std::ranges::find(m_lock_keys, key) != m_lock_keys.end();
}

bool Mutex::is_owner(std::string_view class_name) const { return m_owner && m_owner->is_a(class_name); }

void Mutex::exec_callback(bool is_locked)
{
	if (m_on_toggle) m_on_toggle(is_locked);
}

void Mutex::added()
{
	if (NumLockRequests() == 1) exec_callback(true);
}

void Mutex::removed()
{
	if (NumLockRequests() == 0) exec_callback(false);
}

void Mutex::latch(const engine::Component* requester, engine::RoutineHandle routine)
{
	const RoutineRequest request{requester, routine};
	if (!requester || !routine || std::ranges::find(m_lock_routines, request) != m_lock_routines.end())
		return;
	m_lock_routines.push_back(request);
	added();
}

void Mutex::latch(SceneNode requester)
{
	const engine::Ref<engine::SceneObject> object = requester.get();
	if (!object || std::ranges::find(m_lock_objects, object) != m_lock_objects.end()) return;
	m_lock_objects.push_back(object);
	added();
}

engine::Routine Mutex::latch(engine::Ref<engine::Component> requester,
                             std::function<engine::RoutineHandle()> routine_source)
{
	latch(SceneNode(requester));
	co_await engine::next_frame;
	// The new request comes first, so that the lock doesn't open in between.
	if (requester) latch(requester.get(), routine_source());
	release(SceneNode(requester));
}

void Mutex::latch_key(const std::string& key)
{
	if (key.empty() || !m_key_validation || has_key(key)) return;
	m_lock_keys.push_back(key);
	added();
}

void Mutex::release(const engine::Component* requester, engine::RoutineHandle routine)
{
	if (!requester) return validate_requests();
	if (std::erase(m_lock_routines, RoutineRequest{requester, routine})) removed();
}

void Mutex::release(SceneNode requester)
{
	if (!requester) return validate_requests();
	if (std::erase(m_lock_objects, engine::Ref<engine::SceneObject>(requester.get()))) removed();
}

void Mutex::release_key(const std::string& key)
{
	if (std::erase(m_lock_keys, key)) removed();
}

void Mutex::release(SceneNode requester, engine::RoutineSlot& coroutine, float delay)
{
	if (!requester) return validate_requests();
	const engine::Ref<engine::SceneObject> object = requester.get();
	if (std::ranges::find(m_release_requests, object) == m_release_requests.end())
		m_release_requests.push_back(object);
	if (!m_owner || !m_owner->is_enabled()) return release_pending(); // the owner cannot run a delay
	hadrix::CoroutineHelper::wait_to_call(
	    m_owner.get(), [this] { release_pending(); }, coroutine, std::max(delay, 0.1f));
}

void Mutex::release_pending()
{
	for (const auto& object : std::exchange(m_release_requests, {})) release(object);
}

void Mutex::on_stop_all_coroutines()
{
	m_coroutine_release.stop();
	release_pending();
}

void Mutex::validate_requests()
{
	if (NumLockRequests() == 0) return;
	const auto is_active = [](const engine::Ref<engine::SceneObject>& object) {
		return object && object->active_in_hierarchy();
	};
	std::erase_if(m_lock_routines, [&](const RoutineRequest& request) {
		return !request.requester || !is_active(&request.requester->object()) ||
		       !request.requester->is_hosting(request.routine);
	});
	std::erase_if(m_lock_objects, [&](const auto& object) { return !is_active(object); });
	std::erase(m_lock_keys, std::string());
	if (m_key_validation) m_key_validation(m_lock_keys);
	removed();
}

void Mutex::clear()
{
	m_lock_routines.clear();
	m_lock_objects.clear();
	m_lock_keys.clear();
	detach_scopes();
	m_release_requests.clear();
	exec_callback(false);
}

// ---- Scoped requests

ScopedLock::ScopedLock(Mutex& mutex) : m_mutex(&mutex)
{
	mutex.m_lock_scopes.push_back(this);
	engine::guarded(mutex.m_owner.get(), [&] { mutex.added(); }); // a throw would leave the pointer behind
}

void ScopedLock::release()
{
	if (Mutex* const mutex = std::exchange(m_mutex, nullptr)) mutex->release_scope(*this);
}

// Runs in a destructor, possibly the owner's: must not throw, or call back into a destroyed owner.
void Mutex::release_scope(ScopedLock& scope)
{
	std::erase(m_lock_scopes, &scope);
	const bool is_owner_destroyed = !m_owner && m_owner.id() != engine::Id{};
	if (!is_owner_destroyed) engine::guarded(m_owner.get(), [this] { removed(); });
}

void Mutex::detach_scopes()
{
	for (ScopedLock* const scope : std::exchange(m_lock_scopes, {})) scope->m_mutex = nullptr;
}

} // namespace game
