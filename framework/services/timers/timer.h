// Base class of the framework's timers, which persist between runs in the preference store.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "engine/values/enum.h"

#include <memory>
#include <string>

namespace hadrix {

// These numbers are saved in TimerManager's id list; do not change them.
ENUM(TimerType, Stopwatch = 0, Date = 1, Network = 2, Daily = 3)

// Timers run from when they are made until they are cleared, cancelled or destroyed.
class Timer : public engine::Living, public std::enable_shared_from_this<Timer> {
public:
	using Date = engine::Date;
	using TimeSpan = engine::TimeSpan;

	static constexpr const char* TIMER_ORIGINAL_DURATION_KEY = "OriginalDuration";
	static constexpr const char* TIMER_PARENT_OBJECT_NAME = "TimerManager";

	static inline engine::Event<const std::string& /*id*/> on_timer_reset_event;
	static inline engine::Event<const std::string& /*id*/> on_timer_cancelled_event;

	const std::string& TimerID() const { return m_timer_id; }
	hadrix::TimerType TimerType() const { return m_timer_type; }
	bool Paused() const { return m_paused; }
	bool IsPersistent() const { return m_timer_persists; } // whether the manager restores it
	void set_IsPersistent(bool is_persistent) { m_timer_persists = is_persistent; }
	virtual bool IsNetworkReliant() const { return false; }

	virtual TimeSpan TimeRemaining() const = 0;
	virtual TimeSpan OriginalDuration() const = 0;
	virtual Date TargetDate() const = 0;

	virtual void save() = 0;
	virtual void clear() = 0; // deletes the saved state
	virtual void reset() = 0;
	virtual void cancel();
	virtual std::string text() const;

protected:
	Timer(std::string timer_id, hadrix::TimerType timer_type, bool persists);
	std::string build_save_key() const;
	std::string build_save_key(const char* member) const { return build_save_key() + ":" + member; }
	std::string target_text() const;
	// Hold the result while raising an event: a listener may remove the timer from the manager.
	std::shared_ptr<Timer> keep_alive() { return weak_from_this().lock(); }

	bool m_paused = false;

private:
	const std::string m_timer_id;
	const hadrix::TimerType m_timer_type;
	bool m_timer_persists;
};

} // namespace hadrix
