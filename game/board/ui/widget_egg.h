// An egg on the board, ready to hatch.
#pragma once

#include "engine/ui/touch/touch.h"
#include "game/board/ui/widget_board_object.h"

namespace game {

class Egg;
class WidgetEggInfo;
class WidgetRarity;
enum class Rarity : int32_t;

class WidgetEgg : public WidgetBoardObject, public engine::TouchListener {
	COMPONENT(WidgetEgg, WidgetBoardObject)
	FIELDS(m_widget_egg_info, m_widget_rarity, m_glow_hybrid)

	static WidgetEgg* Current(); // the egg widget being dragged, or null
	static std::shared_ptr<game::Egg> CurrentEgg() { return Current() ? Current()->Egg() : nullptr; }
	Rarity RarityMin() const; // Invalid without an egg
	Rarity RarityMax() const;
	const std::shared_ptr<game::Egg>& Egg() const { return m_egg; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Egg> egg);
	void OnPress(bool is_pressed) override; // hatches it
	void show_flyoff() override;
	void clear() override;

private:
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
	engine::Ref<WidgetRarity> m_widget_rarity;
	engine::Ref<engine::SceneObject> m_glow_hybrid;
	std::shared_ptr<game::Egg> m_egg;
};

} // namespace game
