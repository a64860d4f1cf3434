/*
 * Sells the end of a slot's rest and the completion of a quest. Each widget remembers its slot or
 * quest, takes the first catalogue product of its kind, and puts what it remembers ahead of the
 * purchase arguments. The price is set on the product from the same slot or quest.
 */
#include "game/quests/ui/widget_product_quest.h"

#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/quests/quest.h"
#include "game/shop/product_manager.h"

namespace game {

// ---- The end of a slot's rest

void WidgetProductQuestRefresh::populate(int32_t index)
{
	// Set before the product, since refresh_price() needs the slot.
	m_index = index;
	populate(ProductManager::get_first<ProductQuestRefresh>());
}

bool WidgetProductQuestRefresh::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductQuestRefresh*>(product);
}

void WidgetProductQuestRefresh::purchase(const Arguments& arguments)
{
	WidgetProductStandard::purchase({m_index, arguments});
}

void WidgetProductQuestRefresh::refresh_price()
{
	if (ProductQuestRefresh* const product = get_product<ProductQuestRefresh>()) product->set_price(m_index);
}

// ---- The completion of a quest

void WidgetProductQuestSkip::populate(const Ptr<game::Quest>& quest)
{
	// Null is stored as well, so purchase() and refresh_price() do nothing after the dismissal.
	m_quest = quest;
	if (!quest) return dismiss();
	populate(ProductManager::get_first<ProductQuestSkip>());
}

bool WidgetProductQuestSkip::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductQuestSkip*>(product);
}

void WidgetProductQuestSkip::purchase(const Arguments& arguments)
{
	if (m_quest) WidgetProductStandard::purchase({m_quest, arguments});
}

void WidgetProductQuestSkip::refresh_price()
{
	ProductQuestSkip* const product = get_product<ProductQuestSkip>();
	if (product && m_quest) product->set_price(m_quest);
}

} // namespace game
