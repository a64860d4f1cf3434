// One balance of the wallet.
#pragma once

#include "game/economy/wallet/currency_definition.h"
#include "game/enums/currency_source.h"
#include "game/save/save_object_base.h"

namespace game {

// Only CurrencyManager changes it. Everybody else asks there.
class Currency : public SaveObjectBase, public ISortable {
public:
	// A new player's balance begins at the start amount; that counts as nothing acquired.
	static std::shared_ptr<Currency> create(std::shared_ptr<CurrencyDefinition> definition);

	std::string_view SaveKeyBase() const override { return ""; }
	void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                       const std::string& hex = {}) override;
	void cache_save_keys(const std::string& crumb) override;

	double Amount() const; // whole; the save may hold a fraction more
	void set_Amount(double amount) { m_amount = amount; }
	bool has_amount(double quantity) const { return quantity <= Amount(); }
	// The balance first, then the statistics, the event of its kind, and on_currency_added_event for gains.
	// All of them hear of the whole change, also when the maximum cut it.
	virtual void change_amount(double change, CurrencySource source);
	void patch_amount(double amount); // without events

	double AmountMax() const { return m_definition ? m_definition->AmountMax() : 0; }
	double AmountStart() const { return m_definition ? m_definition->AmountStart() : 0; }
	bool IsMaxed() const { return Amount() >= AmountMax(); }
	game::CurrencyType CurrencyType() const;
	std::string DisplayName() const { return m_definition ? m_definition->DisplayName() : std::string(); }
	std::string UniqueID() const { return m_definition ? m_definition->UniqueID() : std::string(); }
	bool IsCurrencyPremium() const { return m_definition && m_definition->IsCurrencyPremium(); }
	bool IsCurrencySoft() const { return m_definition && m_definition->IsCurrencySoft(); }
	bool IsQuest() const { return m_definition && m_definition->IsQuest(); }
	bool IsToken() const { return m_definition && m_definition->IsToken(); }
	bool IsTokenGacha() const { return m_definition && m_definition->IsTokenGacha(); }

	int32_t SortOrder() const override { return int32_t(CurrencyType()); }
	int32_t get_sort_int(SortType type) const override;
	std::string get_sort_string(SortType type) const override;

	using ChangeEvent = engine::Event<Currency&, double /*change*/, CurrencySource>;
	static inline ChangeEvent on_currency_added_event, on_currency_egg_point_changed_event,
	    on_currency_festival_changed_event, on_currency_habitat_point_changed_event,
	    on_currency_premium_changed_event, on_currency_reward_key_changed_event,
	    on_currency_soft_changed_event, on_currency_token_changed_event, on_currency_treat_changed_event,
	    on_currency_vip_changed_event, on_currency_vip_time_changed_event, on_currency_xp_changed_event;

	static ChangeEvent* changed_event(game::CurrencyType type); // of its kind; none for what is no balance

private:
	std::shared_ptr<CurrencyDefinition> m_definition;
	Saved<double> m_amount{this, "Amount"};
};

} // namespace game
