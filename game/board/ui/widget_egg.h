// An egg on the board, ready to hatch.
#pragma once

#include "engine/ui/touch.h"
#include "game/board/ui/widget_board_object.h"

namespace game {

class Egg;

class WidgetEgg : public WidgetBoardObject, public engine::TouchListener {
	COMPONENT(WidgetEgg, WidgetBoardObject)

	const std::shared_ptr<game::Egg>& Egg() const { return m_egg; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Egg> egg);
	void OnPress(bool is_pressed) override; // hatches it
	void show_flyoff() override;
	void clear() override;

private:
	std::shared_ptr<game::Egg> m_egg;
};

} // namespace game
