// A box with an amount of currency in it.
#pragma once

#include "game/board/ui/widget_board_box.h"

namespace game {

class CurrencyBox;
class WidgetImage;

class WidgetCurrencyBox : public WidgetBoardBox {
	COMPONENT(WidgetCurrencyBox, WidgetBoardBox)
	FIELDS(m_icon_currency, m_label_amount)

	const std::shared_ptr<game::CurrencyBox>& CurrencyBox() const { return m_currency_box; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::CurrencyBox> currency_box);
	void open(OpenType type) override;
	void show_flyoff() override;
	void clear() override;

private:
	engine::Ref<WidgetImage> m_icon_currency;
	engine::Ref<engine::UILabel> m_label_amount;
	std::shared_ptr<game::CurrencyBox> m_currency_box;
};

} // namespace game
