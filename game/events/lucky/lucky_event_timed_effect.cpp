/*
 * Gives a lucky event its running time: the constructor takes coefficient and duration from the
 * event it keeps.
 */
#include "game/events/lucky/lucky_event_timed_effect.h"

#include "framework/runtime/numbers/random_helper.h"

namespace game {

LuckyEventTimedEffect::LuckyEventTimedEffect(Ptr<LuckyEvent> lucky_event)
    : m_lucky_event(std::move(lucky_event))
{
	// An empty event replaces null, because the header's getters dereference m_lucky_event without
	// a check.
	if (!m_lucky_event)
		m_lucky_event =
		    std::make_shared<LuckyEvent>(nullptr, LineageType::Invalid, LuckyEventSource::Invalid);
	set_Coefficient(m_lucky_event->Amount());
	add_time(m_lucky_event->Duration());
}

double LuckyEventTimedEffect::InteractionCooldownRandom() const
{
	return hadrix::RandomHelper::random(float(InteractionCooldownMin()), float(InteractionCooldownMax()));
}

} // namespace game
