#include "game/board/ui/widget_currency_box.h"

#include "engine/ui/label.h"
#include "game/board/board_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/economy/wallet/currency_box.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetCurrencyBox::BoardObject() const { return m_currency_box; }

void WidgetCurrencyBox::populate(WidgetBoardSocket* widget_socket,
                                 std::shared_ptr<game::CurrencyBox> currency_box)
{
	// Placeholder: WidgetCurrencyDelta and WidgetCurrencyType; an icon and a label stand in.
	WidgetBoardBox::populate(widget_socket);
	if (!currency_box) return;
	m_currency_box = std::move(currency_box);
	if (m_icon_currency)
		m_icon_currency->set_sprite(SpriteHelper::get_sprite_name(m_currency_box->CurrencyType()));
	if (m_label_amount) m_label_amount->set_text(StringHelper::to_string(m_currency_box->Amount(), 2, true));
}

void WidgetCurrencyBox::open(OpenType type) { BoardManager::open(m_currency_box, type); }

void WidgetCurrencyBox::show_flyoff()
{
	if (m_currency_box && WidgetSocket())
		FlyoffManager::show_flyoff<FlyoffCurrencyBox>(begin_flyoff(nullptr));
}

void WidgetCurrencyBox::clear()
{
	WidgetBoardBox::clear();
	m_currency_box.reset();
}

} // namespace game
