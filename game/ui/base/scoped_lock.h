// A lock request that ends with its scope.
#pragma once

namespace game {

class Mutex;

// Keeps a Mutex locked until it is destroyed. As a local variable of a routine it is released however the
// routine ends: finished, stopped or failed.
//
//	const ScopedLock lock = disable_input_scoped();
class [[nodiscard]] ScopedLock {
public:
	explicit ScopedLock(Mutex& mutex);
	~ScopedLock() { release(); }
	ScopedLock(const ScopedLock&) = delete;
	ScopedLock& operator=(const ScopedLock&) = delete;

	void release(); // ends the request early; a second call does nothing

private:
	friend class Mutex;
	Mutex* m_mutex; // null once released, or after the mutex was cleared or destroyed
};

} // namespace game
