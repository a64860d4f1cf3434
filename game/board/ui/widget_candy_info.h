// One candy with its level, and how many there are.
#pragma once

#include "game/ui/base/widget_base.h"

#include <memory>

namespace game {

class Candy;
class CandyDefinition;
class WidgetImage;

// Without a candy it dismisses itself.
class WidgetCandyInfo : public WidgetBase {
	COMPONENT(WidgetCandyInfo, WidgetBase)
	FIELDS(m_icon_candy, m_label_amount, m_label_level)

	void populate(const std::shared_ptr<game::Candy>& candy, int32_t amount = 1,
	              bool is_tween_skipped = false);
	void populate(const std::shared_ptr<CandyDefinition>& definition, int32_t amount = 1,
	              bool is_tween_skipped = false);
	void populate(int32_t candy_level, int32_t amount = 1, bool is_tween_skipped = false);
	void clear();

	const std::shared_ptr<game::Candy>& Candy() const { return m_candy; }
	const std::shared_ptr<CandyDefinition>& Definition() const { return m_definition; }
	float show_flyoffs(float delay, SceneNode end); // of what it shows; the seconds that they take

private:
	void show_definition(const std::shared_ptr<CandyDefinition>& definition, int32_t amount,
	                     bool is_tween_skipped);

	engine::Ref<WidgetImage> m_icon_candy;
	engine::Ref<engine::UILabel> m_label_amount, m_label_level;
	std::shared_ptr<game::Candy> m_candy; // at most one of these two
	std::shared_ptr<CandyDefinition> m_definition;
	int32_t m_amount = 0;
};

} // namespace game
