// The widgets of the two quest products.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Quest;

// Sells the end of one slot's rest.
class WidgetProductQuestRefresh : public WidgetProductStandard {
	COMPONENT(WidgetProductQuestRefresh, WidgetProductStandard)

	int32_t Index() const { return m_index; }
	using WidgetProductStandard::populate;
	void populate(int32_t index); // uses the catalogue's first refresh product
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductQuestRefresh; }
	void purchase(const Arguments& arguments) override;

protected:
	void refresh_price() override;

private:
	int32_t m_index = 0;
};

// Sells the completion of one quest.
class WidgetProductQuestSkip : public WidgetProductStandard {
	COMPONENT(WidgetProductQuestSkip, WidgetProductStandard)

	const Ptr<game::Quest>& Quest() const { return m_quest; }
	using WidgetProductStandard::populate;
	// Uses the catalogue's first skip product. Null dismisses the widget.
	void populate(const Ptr<game::Quest>& quest);
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductQuestSkip; }
	void purchase(const Arguments& arguments) override;

protected:
	void refresh_price() override;

private:
	Ptr<game::Quest> m_quest;
};

} // namespace game
