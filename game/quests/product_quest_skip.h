// Completes an active quest at once, for premium currency or a token.
#pragma once

#include "game/enums/completion_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/quest_type.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Quest;

// The authored price is that of a quest without progress; it falls as the quest advances. set_price() chooses
// the quest.
class ProductQuestSkip : public ProductStandard {
	COMPONENT(ProductQuestSkip, ProductStandard)

	static const CurrencyDelta PRICE_TOKEN;
	static inline PurchasedEvent<ProductQuestSkip> on_product_quest_skip_purchased_event;

	const Ptr<game::Quest>& Quest() const { return m_quest; }
	game::QuestType QuestType() const;
	// For a null quest these return 0 and an invalid price.
	static double calculate_price_amount(const Ptr<game::Quest>& quest, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(const Ptr<game::Quest>& quest, bool* is_affected_by_perk = nullptr,
	                               CompletionType* completion_type = nullptr);
	const CurrencyDelta& set_price(const Ptr<game::Quest>& quest);

	void setup() override;
	void localize_strings() override;
	int32_t PlayerLevelRequirement() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductQuestSkip; }
	game::ProductType ProductType() const override { return game::ProductType::QuestSkip; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments&) override { return bool(m_quest); }
	bool levy_price(CurrencyDelta& price, const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	static inline CurrencyDelta s_price_cahced;

	Ptr<game::Quest> m_quest;
	CompletionType m_completion_type = CompletionType::Invalid; // of the purchase in progress
	bool m_was_complete = false;                                // before that purchase was paid
};

} // namespace game
