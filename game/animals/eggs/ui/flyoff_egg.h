// Fly-offs that carry an egg or an egg box to or from the board.
#pragma once

#include "game/animals/eggs/egg_object.h"
#include "game/hud/flyoffs/flyoff_manager.h"

namespace game {

class WidgetEggInfo;

class FlyoffEgg : public FlyoffBase {
	COMPONENT(FlyoffEgg, FlyoffBase)
	FIELDS(m_widget_egg_info)

	void populate(const engine::Value& data) override; // Takes an Egg, EggDefinition or RewardDefinitionEgg.

private:
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
};

// These subclasses differ only in their templates.
class FlyoffEggBox : public FlyoffEgg {
	COMPONENT(FlyoffEggBox, FlyoffEgg)
};
class FlyoffEggBoxHybrid : public FlyoffEgg {
	COMPONENT(FlyoffEggBoxHybrid, FlyoffEgg)
};
class FlyoffEggBoxQueue : public FlyoffEgg {
	COMPONENT(FlyoffEggBoxQueue, FlyoffEgg)
};
class FlyoffEggHybrid : public FlyoffEgg {
	COMPONENT(FlyoffEggHybrid, FlyoffEgg)
};
class FlyoffEggHybridQueue : public FlyoffEgg {
	COMPONENT(FlyoffEggHybridQueue, FlyoffEgg)
};
class FlyoffEggQueue : public FlyoffEgg {
	COMPONENT(FlyoffEggQueue, FlyoffEgg)
};

// Flies a new egg or egg box onto the board, by the fly-off of its kind and source. `data` is what that
// shows.
template<class Data>
void show_arrival_flyoff(const EggObject& egg, const Ptr<Data>& data, const FlyoffManager::Options& options)
{
	const bool is_dequeued = egg.EggSource() == EggSource::Dequeue;
	if (egg.IsHybrid() && is_dequeued)
		FlyoffManager::show_flyoff<FlyoffEggHybridQueue>(data, options);
	else if (is_dequeued)
		FlyoffManager::show_flyoff<FlyoffEggQueue>(data, options);
	else if (egg.IsHybrid())
		FlyoffManager::show_flyoff<FlyoffEggHybrid>(data, options);
	else
		FlyoffManager::show_flyoff<FlyoffEgg>(data, options);
}

} // namespace game
