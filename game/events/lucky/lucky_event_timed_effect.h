// The multiplier of a running lucky event.
#pragma once

#include "game/base/timed_effect.h"
#include "game/events/lucky/lucky_event.h"

namespace game {

// Placeholder: it holds no lucky event and is not saved.
class LuckyEventTimedEffect : public TimedEffectBase {
public:
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	game::LuckyEventType LuckyEventType() const { return game::LuckyEventType::Invalid; }
};

} // namespace game
