// A box with a lucky event in it.
#pragma once

#include "game/board/ui/widget_board_box.h"
#include "game/util/ptr.h"

namespace game {

class LuckyEventBox;
class LuckyEventDefinition;

class WidgetLuckyEventBox : public WidgetBoardBox {
	COMPONENT(WidgetLuckyEventBox, WidgetBoardBox)

	const Ptr<game::LuckyEventBox>& LuckyEventBox() const { return m_lucky_event_box; }
	Ptr<LuckyEventDefinition> Definition() const; // null without a box
	Ptr<game::BoardObject> BoardObject() const override;

	void populate(WidgetBoardSocket* widget_socket, Ptr<game::LuckyEventBox> box);
	void open(OpenType type) override;
	void show_flyoff() override;
	void clear() override;

private:
	Ptr<game::LuckyEventBox> m_lucky_event_box;
};

} // namespace game
