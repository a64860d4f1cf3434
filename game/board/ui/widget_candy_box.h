// A box with a candy in it.
#pragma once

#include "game/board/ui/widget_board_box.h"

namespace game {

class CandyBox;
class WidgetCandyBoxType;
class WidgetCandySource;
class WidgetImage;

class WidgetCandyBox : public WidgetBoardBox {
	COMPONENT(WidgetCandyBox, WidgetBoardBox)
	FIELDS(m_icon_candy_box, m_widget_candy_box_type, m_widget_candy_source)

	const std::shared_ptr<game::CandyBox>& CandyBox() const { return m_candy_box; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;
	bool IsAutoOpen() const override { return true; }

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::CandyBox> candy_box);
	void open(OpenType type) override;
	void show_flyoff() override;
	void clear() override;

private:
	engine::Ref<WidgetImage> m_icon_candy_box;
	engine::Ref<WidgetCandyBoxType> m_widget_candy_box_type;
	engine::Ref<WidgetCandySource> m_widget_candy_source;
	std::shared_ptr<game::CandyBox> m_candy_box;
};

} // namespace game
