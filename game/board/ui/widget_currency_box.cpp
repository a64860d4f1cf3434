#include "game/board/ui/widget_currency_box.h"

#include "game/board/board_manager.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/ui/widget_currency_type.h"
#include "game/economy/wallet/currency_box.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_lists.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetCurrencyBox::BoardObject() const { return m_currency_box; }

std::optional<CurrencyDelta> WidgetCurrencyBox::CurrencyDelta() const
{
	return m_currency_box ? std::optional(m_currency_box->CurrencyDelta()) : std::nullopt;
}

CurrencyType WidgetCurrencyBox::CurrencyType() const
{
	return m_currency_box ? m_currency_box->CurrencyType() : game::CurrencyType::Invalid;
}

void WidgetCurrencyBox::populate(WidgetBoardSocket* widget_socket,
                                 std::shared_ptr<game::CurrencyBox> currency_box)
{
	WidgetBoardBox::populate(widget_socket);
	if (!currency_box) return;
	m_currency_box = std::move(currency_box);
	UIHelper::populate(m_widgets_currency_delta, CurrencyDelta());
	UIHelper::populate(m_widgets_currency_type, CurrencyDelta());
}

void WidgetCurrencyBox::open(OpenType type) { BoardManager::open(m_currency_box, type); }

void WidgetCurrencyBox::show_flyoff()
{
	if (!m_currency_box || !WidgetSocket()) return;
	FlyoffCurrencyBox* flyoff = nullptr;
	FlyoffManager::show_flyoff(begin_flyoff(nullptr), flyoff);
	if (flyoff) flyoff->populate(CurrencyType());
}

void WidgetCurrencyBox::clear()
{
	WidgetBoardBox::clear();
	m_currency_box.reset();
}

} // namespace game
