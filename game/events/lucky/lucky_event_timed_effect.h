// The running effect of a timed lucky event.
#pragma once

#include "game/base/timed_effect.h"
#include "game/events/lucky/lucky_event.h"

namespace game {

// Starts when it is made, with the event's amount as its coefficient. It is not saved. Without an event it
// never runs and reads as Invalid, 0 or false.
class LuckyEventTimedEffect : public TimedEffectBase {
public:
	explicit LuckyEventTimedEffect(Ptr<LuckyEvent> lucky_event);

	game::LuckyEventType LuckyEventType() const { return m_lucky_event->LuckyEventType(); }
	game::TierType TierType() const { return m_lucky_event->TierType(); }
	game::LineageType LineageType() const { return m_lucky_event->LineageType(); }
	bool IsDeluxe() const { return m_lucky_event->IsDeluxe(); }
	bool IsBonus() const { return m_lucky_event->IsBoosted(); }
	double InteractionCoefficient() const { return m_lucky_event->InteractionCoefficient(); }
	double InteractionCooldownMin() const { return m_lucky_event->InteractionCooldownMin(); }
	double InteractionCooldownMax() const { return m_lucky_event->InteractionCooldownMax(); }
	double InteractionCooldownRandom() const;

private:
	Ptr<LuckyEvent> m_lucky_event; // never null
};

} // namespace game
