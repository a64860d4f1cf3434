// Gems and further rewards, sold together for real money.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/events/festival/decoration_definition.h"
#include "game/shop/products/real_money/product_currency_premium.h"

#include <vector>

namespace game {

class RewardBundle;
class RewardDefinition;

// ProductManager offers one pack at a time. A pack's terms are a remote text for its type,
// "sort order|relative value|duration|reward|reward|...", read at set-up. A pack without rewards is never
// available.
class ProductPack : public ProductCurrencyPremium {
	COMPONENT(ProductPack, ProductCurrencyPremium)
	FIELDS(m_habitat_type, m_tier_type, m_localization_key_description, m_animal_requirement,
	       m_session_requirement, m_decoration, m_balloon_goal, m_treats_without_festival)

	static inline engine::Event<ProductPack&, const CurrencyDelta& /*price*/, PurchaseType,
	                            ValidationBehavior* /*source*/>
	    on_product_pack_purchased_event;

	void setup() override;
	void setup(const std::string& terms);
	void refresh() override;
	void localize_strings() override;

	// ---- Terms
	const std::string& ABVariableData() const { return m_ab_variable_data; } // the text as it was read
	float RelativeValue() const { return m_relative_value; }                 // "5 times the value"
	const std::string& DisplayRelativeValue() const { return m_display_relative_value; }
	double Duration() const { return m_duration; } // seconds on offer; 0 or less means until it is bought
	game::HabitatType HabitatType() const { return m_habitat_type; } // which it celebrates, or Invalid
	game::TierType TierType() const override { return m_tier_type; }
	// Returns the sprite of the gems at the same price, once the store has sent the prices.
	std::string SpriteName() const override;
	Ptr<DecorationDefinition> get_definition(DecorationType) const
	{
		return m_decoration;
	} // one for all types
	int32_t NumRewards() const override { return int32_t(m_reward_definitions.size()); }
	Ptr<RewardDefinition> get_reward_definition(int32_t index) const; // null if out of range
	// One bundle for each reward definition, from the last purchase.
	const std::vector<Ptr<RewardBundle>>& Rewards() const { return m_rewards; }
	Ptr<RewardBundle> get_reward_bundle(int32_t index) const; // of Rewards(); null if out of range

	// ---- Availability. Having run short of gems or cash lifts the animal and session requirements, and the
	// level that all packs share.
	// Never while the player has no use for one of its rewards, or while the last permitted purchase waits
	// for its receipt to be validated.
	bool IsAvailable() const override;
	bool IsAvailableOnDisk() const { return m_is_available_on_disk; } // as of the last refresh
	bool IsActive() const;
	bool is_valid() const; // The occasion of its type is there: a weekend, a festival, ...
	int32_t AnimalRequirement() const;
	int32_t SessionRequirement() const;
	int32_t PlayerLevelRequirement() const override;
	int32_t NumPurchasesMax() const;
	std::string get_unavailable_text_flyoff() const override;
	double SecondsRemaining() const override; // 0 unless it is on offer; it ends with its occasion

protected:
	void on_purchase_successful() override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	double get_seconds_valid() const;
	bool is_last_purchase_pending() const;
	Ptr<RewardDefinition> get_payable(const Ptr<RewardDefinition>& definition) const;

	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
	game::TierType m_tier_type = game::TierType::Invalid;
	std::string m_localization_key_description; // used if there is no habitat
	int32_t m_animal_requirement = 0;
	int32_t m_session_requirement = 0;
	Ptr<DecorationDefinition> m_decoration;
	int32_t m_balloon_goal = 0;            // beyond which festival currency is worth too little
	int32_t m_treats_without_festival = 0; // paid for festival currency that came too late to be of use

	std::string m_ab_variable_data;
	std::vector<Ptr<RewardDefinition>> m_reward_definitions;
	float m_relative_value = 0;
	std::string m_display_relative_value;
	double m_duration = 0;
	bool m_is_available_on_disk = false;
	std::vector<Ptr<RewardBundle>> m_rewards;
};

} // namespace game
