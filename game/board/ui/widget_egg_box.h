// A box with an egg in it.
#pragma once

#include "game/board/ui/widget_board_box.h"

namespace game {

class EggBox;

class WidgetEggBox : public WidgetBoardBox {
	COMPONENT(WidgetEggBox, WidgetBoardBox)

	const std::shared_ptr<game::EggBox>& EggBox() const { return m_egg_box; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::EggBox> egg_box);
	void open(OpenType type) override;
	void show_flyoff() override;
	void clear() override;

private:
	std::shared_ptr<game::EggBox> m_egg_box;
};

} // namespace game
