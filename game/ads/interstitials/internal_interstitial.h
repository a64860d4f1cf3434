// The game's own promotions, which open a popup in place of an advertisement.
#pragma once

#include "engine/core/event.h"
#include "game/base/listening.h"
#include "game/enums/interstitial_placement.h"
#include "game/enums/product_type_iap.h"
#include "game/save/saved.h"

#include <string>

namespace game {

class ProductBase;

// There is one object of each kind. A placement's remote waterfall lists the kinds by their popups' names.
class InternalInterstitial {
public:
	static inline engine::Event<const InternalInterstitial&> on_show_event;

	// Returns the first kind in the placement's waterfall that has something to show, or null.
	static InternalInterstitial* find_available(InterstitialPlacement placement);

	virtual ~InternalInterstitial() = default;
	virtual std::string Identifier() const = 0; // the name of its class
	virtual std::string_view PopupName() const = 0;
	const std::string& PlacementID() const { return m_placement_id; } // where it was last shown
	virtual bool IsAvailable() const = 0;
	void show(InterstitialPlacement placement);

protected:
	virtual void show_popup() = 0;

private:
	std::string m_placement_id;
};

// The sale on gems.
class InternalInterstitialCurrencyPremiumSale : public InternalInterstitial {
public:
	std::string Identifier() const override { return "InternalInterstitialCurrencyPremiumSale"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;
};

// The gem subscription, to players who may buy it and have none.
class InternalInterstitialCurrencyPremiumSubscription : public InternalInterstitial {
public:
	std::string Identifier() const override { return "InternalInterstitialCurrencyPremiumSubscription"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;
};

class InternalInterstitialOfferwall : public InternalInterstitial {
public:
	static const std::string& Placement() { return s_placement; } // where it was last shown
	static int32_t ShowCount() { return s_show_count; }

	std::string Identifier() const override { return "InternalInterstitialOfferwall"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;

	static inline std::string s_placement;
	static inline Saved<int32_t> s_show_count{"InternalInterstitialOfferwall::ShowCount", 0, {.min = 0}};
};

class InternalInterstitialProductPack : public InternalInterstitial,
                                        public StaticListening<InternalInterstitialProductPack> {
public:
	static void add_listeners();
	// Offers that pack, while it is available, in place of the active one, until the player starts a
	// real-money purchase. `is_time_reset` also ends the cooldown of the internal interstitials.
	static void set_product_override(ProductTypeIAP type, bool is_time_reset);
	static ProductBase* Product(); // the pack that it would offer; null if there is none

	std::string Identifier() const override { return "InternalInterstitialProductPack"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override { return Product(); }

private:
	static void clear_product_override() { s_product_override = ProductTypeIAP::Invalid; }
	void show_popup() override;

	static inline ProductTypeIAP s_product_override = ProductTypeIAP::Invalid;
};

class InternalInterstitialProfitBoost : public InternalInterstitial {
public:
	std::string Identifier() const override { return "InternalInterstitialProfitBoost"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;
};

// The active pack, presented as a way to more profit.
class InternalInterstitialProfitBoostProduct : public InternalInterstitial {
public:
	std::string Identifier() const override { return "InternalInterstitialProfitBoostProduct"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;
};

class InternalInterstitialRateUs : public InternalInterstitial {
public:
	static const std::string& Placement() { return s_placement; } // where it was last shown
	static int32_t ShowCount() { return s_show_count; }
	static void set_rated() { s_is_rated = true; } // the player is never asked again

	std::string Identifier() const override { return "InternalInterstitialRateUs"; }
	std::string_view PopupName() const override;
	bool IsAvailable() const override;

private:
	void show_popup() override;

	static inline std::string s_placement;
	static inline Saved<int32_t> s_show_count{"InternalInterstitialRateUs::ShowCount", 0, {.min = 0}};
	static inline Saved<int32_t> s_session_shown{"InternalInterstitialRateUs::SessionShown", 0, {.min = 0}};
	static inline Saved<bool> s_is_rated{"InternalInterstitialRateUs::IsRated"};
};

} // namespace game
