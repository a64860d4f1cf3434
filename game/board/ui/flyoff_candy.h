// Fly-offs that show candies and boxes moving to or from the board.
#pragma once

#include "game/base/scene_node.h"
#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

class WidgetCandyInfo;
enum class CandySource : int32_t;
enum class EggSource : int32_t;

// Returns where the fly-off of a new object or its box starts. Null means the template's default path.
SceneNode find_flyoff_start(CandySource source);
SceneNode find_flyoff_start(EggSource source);

class FlyoffCandy : public FlyoffBase {
	COMPONENT(FlyoffCandy, FlyoffBase)
	FIELDS(m_widget_candy_info)

	// Takes a Candy, a CandyDefinition or a RewardDefinitionCandy.
	void populate(const engine::Value& data) override;

private:
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
};

// These subclasses differ only in their templates.
class FlyoffCandyProduct : public FlyoffCandy {
	COMPONENT(FlyoffCandyProduct, FlyoffCandy)
};
class FlyoffCandyQueue : public FlyoffCandy {
	COMPONENT(FlyoffCandyQueue, FlyoffCandy)
};
class FlyoffCandyQuickBuy : public FlyoffCandy {
	COMPONENT(FlyoffCandyQuickBuy, FlyoffCandy)
};
class FlyoffCandyUpgrade : public FlyoffCandy {
	COMPONENT(FlyoffCandyUpgrade, FlyoffCandy)
};
class FlyoffCandyVideo : public FlyoffCandy {
	COMPONENT(FlyoffCandyVideo, FlyoffCandy)
};

class FlyoffCandyBox : public FlyoffBase {
	COMPONENT(FlyoffCandyBox, FlyoffBase)
	void populate(const engine::Value& data) override; // a CandyBoxType
};

class FlyoffCandyBoxQueue : public FlyoffCandyBox {
	COMPONENT(FlyoffCandyBoxQueue, FlyoffCandyBox)
};

} // namespace game
