// One balance of the wallet.
#pragma once

#include "game/economy/wallet/currency_definition.h"
#include "game/save/save_object_base.h"

namespace game {

enum class CurrencySource : int32_t;

// Only CurrencyManager modifies a Currency; other code goes through the manager.
class Currency : public SaveObjectBase, public ISortable {
public:
	// A new player's balance begins at the start amount, which statistics do not count as acquired.
	static std::shared_ptr<Currency> create(std::shared_ptr<CurrencyDefinition> definition);

	std::string_view SaveKeyBase() const override { return ""; }
	void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                       const std::string& hex = {}) override;
	void cache_save_keys(const std::string& crumb) override;

	double Amount() const; // a whole number; the saved value may have a fraction
	void set_Amount(double amount) { m_amount = amount; }
	bool has_amount(double quantity) const { return quantity <= Amount(); }
	// Updates the balance, then the statistics, then raises the type's changed event and, for a gain,
	// on_currency_added_event. All receive the full change even if the balance was capped at the maximum.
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
	static inline ChangeEvent on_currency_added_event;
	static inline ChangeEvent on_currency_egg_point_changed_event;
	static inline ChangeEvent on_currency_festival_changed_event;
	static inline ChangeEvent on_currency_habitat_point_changed_event;
	static inline ChangeEvent on_currency_premium_changed_event;
	static inline ChangeEvent on_currency_reward_key_changed_event;
	static inline ChangeEvent on_currency_soft_changed_event;
	static inline ChangeEvent on_currency_token_changed_event;
	static inline ChangeEvent on_currency_treat_changed_event;
	static inline ChangeEvent on_currency_vip_changed_event;
	static inline ChangeEvent on_currency_vip_time_changed_event;
	static inline ChangeEvent on_currency_xp_changed_event;

	static ChangeEvent* changed_event(game::CurrencyType type); // null for types that have no balance

private:
	std::shared_ptr<CurrencyDefinition> m_definition;
	Saved<double> m_amount{this, "Amount"};
};

} // namespace game
