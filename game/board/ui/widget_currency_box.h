// A box with an amount of currency in it.
#pragma once

#include "game/board/ui/widget_board_box.h"
#include "game/economy/wallet/currency_delta.h"

#include <optional>

namespace game {

class CurrencyBox;
class WidgetCurrencyDelta;
class WidgetCurrencyType;

class WidgetCurrencyBox : public WidgetBoardBox {
	COMPONENT(WidgetCurrencyBox, WidgetBoardBox)
	FIELDS(m_widgets_currency_delta, m_widgets_currency_type)

	const std::shared_ptr<game::CurrencyBox>& CurrencyBox() const { return m_currency_box; }
	std::shared_ptr<game::BoardObject> BoardObject() const override;
	std::optional<game::CurrencyDelta> CurrencyDelta() const; // empty without a box
	game::CurrencyType CurrencyType() const;

	void populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::CurrencyBox> currency_box);
	void open(OpenType type) override;
	void show_flyoff() override;
	void clear() override;

private:
	List<WidgetCurrencyDelta> m_widgets_currency_delta;
	List<WidgetCurrencyType> m_widgets_currency_type;
	std::shared_ptr<game::CurrencyBox> m_currency_box;
};

} // namespace game
