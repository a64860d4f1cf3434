// Shows a candy's icon, level and amount.
#pragma once

#include "game/ui/base/widget_base.h"

#include <memory>

namespace game {

class Candy;
class CandyDefinition;
class ProductCandy;
class RewardCandy;
class RewardCandyLevel;
class RewardDefinitionCandy;
class RewardDefinitionCandyLevel;
class WidgetImage;

// Dismisses itself when populated with no candy.
class WidgetCandyInfo : public WidgetBase {
	COMPONENT(WidgetCandyInfo, WidgetBase)
	FIELDS(m_icon_candy, m_display_amount, m_label_amount, m_label_level)

	void populate(const std::shared_ptr<game::Candy>& candy, int32_t amount = 1,
	              bool is_tween_skipped = false);
	void populate(const std::shared_ptr<CandyDefinition>& definition, int32_t amount = 1,
	              bool is_tween_skipped = false);
	void populate(int32_t candy_level, int32_t amount = 1, bool is_tween_skipped = false);
	void populate(const ProductCandy* product, bool is_tween_skipped = false); // shows one of its candies
	void populate(const std::shared_ptr<RewardCandy>& reward, bool is_tween_skipped = false);
	void populate(const std::shared_ptr<RewardCandyLevel>& reward,
	              bool is_tween_skipped = false); // no amount
	// Shows a random amount as its range.
	void populate(const std::shared_ptr<RewardDefinitionCandy>& definition, bool is_tween_skipped = false);
	void populate(const std::shared_ptr<RewardDefinitionCandyLevel>& definition,
	              bool is_tween_skipped = false);
	void clear();

	const std::shared_ptr<game::Candy>& Candy() const { return m_candy; }
	const std::shared_ptr<CandyDefinition>& Definition() const { return m_definition; }
	float show_flyoffs(float delay, SceneNode end); // returns the duration in seconds

private:
	void show_amount(const std::string& text);
	void show_definition(const std::shared_ptr<CandyDefinition>& definition, int32_t amount,
	                     bool is_tween_skipped);

	engine::Ref<WidgetImage> m_icon_candy;
	engine::Ref<engine::SceneObject> m_display_amount; // hidden for a single candy
	engine::Ref<engine::UILabel> m_label_amount;
	engine::Ref<engine::UILabel> m_label_level;
	std::shared_ptr<game::Candy> m_candy; // at most one of m_candy and m_definition is set
	std::shared_ptr<CandyDefinition> m_definition;
	int32_t m_amount = 0;
};

} // namespace game
