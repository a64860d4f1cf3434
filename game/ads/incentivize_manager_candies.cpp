// The candies that are offered for a video.
#include "engine/core/random.h"
#include "framework/ads/ad_system.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/video_offer.h"
#include "game/base/cooldown.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/ui/products/widget_product_candy.h"
#include "game/text/list_texts.h"
#include "game/ui/base/ui_base.h"

#include <algorithm>

namespace game {

using engine::Random;
using hadrix::ABVariables;

// The box offer, the purchase offer and the free candy have separate cooldowns, so starting one
// never delays the other two.
static CooldownRandom s_cooldown_box_upgrade("IncentivizeManager::CandyBoxUpgrade",
                                             within(ABVariables::CANDY_VIDEO_BOX_UPGRADE_COOLDOWN_MAX));
static CooldownRandom
    s_cooldown_product_upgrade("IncentivizeManager::ProductCandyUpgrade",
                               within(ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_COOLDOWN_MAX));
static CooldownRandom s_cooldown_free_candy("IncentivizeManager::ProductCandyFree",
                                            within(ABVariables::PRODUCT_CANDY_VIDEO_FREE_COOLDOWN_MAX));

// The range is written again at each start, from the variables' values at that moment, so both
// bounds must be set before start().
static void start_cooldown(CooldownRandom& cooldown, float seconds_min, float seconds_max)
{
	cooldown.RangeMin = seconds_min;
	cooldown.RangeMax = seconds_max;
	cooldown.start();
}

// ---- Better candies in a box

// Returns the candy `delta` levels above the player's highest, raised by the perk.
static Ptr<CandyDefinition> get_box_upgrade(int32_t delta)
{
	// Only whole levels of the perk count, and a value below 1 adds nothing. With a highest level
	// of 20, a delta of 1 and a perk of 2.7, the candy asked for is level 20 + 1 + 2 = 23.
	const double perk = PerkManager::get_total_value(PerkType::CandyBoxLevel);
	return CandyManager::get_definition_clamped(PlayerManager::get_candy_level_max() + delta +
	                                            (perk >= 1 ? int32_t(perk) : 0));
}

// An upgrade of equal level still wins if the video gives more than one candy. For a plain candy
// of level 12, an upgrade of level 12 passes with an amount of 3 but not of 1, and one of level 11
// fails with any amount. A missing candy on either side means no offer.
static bool is_box_upgrade_better(const Ptr<CandyDefinition>& plain, const Ptr<CandyDefinition>& upgrade)
{
	if (!plain || !upgrade) return false;
	const int32_t gain = upgrade->Level() - plain->Level();
	return gain > 0 || (gain == 0 && ABVariables::CANDY_VIDEO_BOX_UPGRADE_NUM_CANDY.Value() > 1);
}

CandyBoxType IncentivizeManager::get_candy_box_type()
{
	// The comparison uses the largest delta, so it asks whether an upgrade could be better at all;
	// the real delta is drawn when the box is opened for its offer. The chance is rolled last, and
	// a lost roll starts no cooldown, so the next box rolls again. With a chance of 0.25, a roll
	// of 0.1 gives the video box and 0.6 the default one.
	if (!hadrix::AdSystem::IsInitialized() || // no video could be shown
	    CandyManager::ActiveCandySource() != CandySource::Random ||
	    PlayerManager::Level() < ABVariables::CANDY_VIDEO_BOX_UPGRADE_PLAYER_LEVEL_REQUIREMENT ||
	    s_cooldown_box_upgrade.IsActive() ||
	    !is_box_upgrade_better(CandyManager::DefinitionMax(),
	                           get_box_upgrade(ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MAX)) ||
	    Random::global().fraction() > ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE)
		return CandyBoxType::Default;
	// The cooldown begins when the type is handed out, not when the video is watched. A call
	// therefore has a side effect and should be made once for a box, not as a repeated query.
	start_cooldown(s_cooldown_box_upgrade, ABVariables::CANDY_VIDEO_BOX_UPGRADE_COOLDOWN_MIN,
	               ABVariables::CANDY_VIDEO_BOX_UPGRADE_COOLDOWN_MAX);
	return CandyBoxType::VideoUpgrade;
}

Ptr<VideoOfferCandyBoxUpgrade>
IncentivizeManager::begin_video_offer_candy_box_upgrade(const Ptr<CandyBox>& box, OpenType type)
{
	if (!box || box->CandyBoxType() != CandyBoxType::VideoUpgrade) return {};
	const auto offer = std::make_shared<VideoOfferCandyBoxUpgrade>();
	offer->Definition = box->Definition() ? box->Definition() : CandyManager::DefinitionMax();
	// This draw can fall below the maximum that get_candy_box_type() tested, and the player's
	// highest level may have risen since, so the result is compared once more before it is
	// returned.
	offer->DefinitionUpgrade =
	    get_box_upgrade(Random::global().range(ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MIN,
	                                           ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MAX + 1));
	offer->Amount = ABVariables::CANDY_VIDEO_BOX_UPGRADE_NUM_CANDY;
	offer->IncentType = IncentType::VideoCandyBoxUpgrade;
	offer->CandySource = box->CandySource();
	offer->CandyBox = box;
	offer->OpenType = type;
	// A null here leaves the box's type and the running cooldown as they are.
	return is_box_upgrade_better(offer->Definition, offer->DefinitionUpgrade) ? offer : nullptr;
}

// ---- A better candy for a purchase

Ptr<VideoOfferCandyUpgrade> IncentivizeManager::begin_video_offer_product_candy_upgrade(
    WidgetProductCandy* widget, const Ptr<CandyDefinition>& definition, CandySource source)
{
	const bool is_active = source == CandySource::QuickBuy
	                           ? ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_ACTIVE_QUICK_BUY.Value()
	                           : ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_ACTIVE_PRODUCT.Value();
	// The definition must be tested before the next statements, which read its level.
	if (!is_active || !widget || !definition) return {};
	// A widget whose product is of another kind gives null here and is turned down below.
	auto* const product = dynamic_cast<ProductCandy*>(widget->Product());
	const Ptr<CandyDefinition> upgrade = CandyManager::get_definition_clamped(
	    definition->Level() + ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_LEVEL_INCREASE_AMOUNT);
	// Both answers to the offer make the purchase, so it must be one that can succeed.
	if (!product || !product->IsAvailable() || !product->IsAffordable()) return {};
	// Clamping can return the candy's own level, for instance when no higher candy exists, and
	// then there is nothing to offer.
	if (!upgrade || upgrade->Level() <= definition->Level()) return {};
	// The level restriction keeps the offer to candies near the player's best: with a highest
	// level of 30 and a restriction of 5, a level 25 candy qualifies and a level 24 one does not.
	// As with boxes, the roll comes last and losing it costs no cooldown.
	if (!is_available(IncentType::VideoProductCandyUpgrade) ||
	    PlayerManager::Level() < ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_PLAYER_LEVEL_REQUIREMENT ||
	    s_cooldown_product_upgrade.IsActive() ||
	    PlayerManager::get_candy_level_max() - definition->Level() >
	        ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_LEVEL_RESTRICTION ||
	    Random::global().fraction() > ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_OFFER_CHANCE)
		return {};
	// Making the offer uses up the cooldown, whatever the player answers.
	start_cooldown(s_cooldown_product_upgrade, ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_COOLDOWN_MIN,
	               ABVariables::PRODUCT_CANDY_VIDEO_UPGRADE_COOLDOWN_MAX);

	const auto offer = std::make_shared<VideoOfferCandyUpgrade>();
	offer->Definition = definition;
	offer->DefinitionUpgrade = upgrade;
	offer->CandySource = source;
	offer->Product = product;
	offer->Buyer = widget->get_ui_base();
	return offer;
}

// ---- The free candy

Ptr<CandyDefinition> IncentivizeManager::get_definition_free_candy()
{
	// This is a plain query without a roll, so it can be repeated freely. The cooldown starts only
	// when the video's reward is granted.
	if (!ABVariables::PRODUCT_CANDY_VIDEO_FREE_ACTIVE.Value() ||
	    PlayerManager::Level() < ABVariables::PRODUCT_CANDY_VIDEO_FREE_PLAYER_LEVEL_REQUIREMENT ||
	    s_cooldown_free_candy.IsActive())
		return {};
	int32_t subtrahend = 0; // that of the highest listed player level which the player has reached
	// The last match wins, which relies on the entries coming in ascending order of player level.
	// With 2 from level 10, 3 from level 20 and 5 from level 30, a player of level 25 gets 3, and
	// one of level 9 keeps 0.
	for (const auto& [player_level, value] : StringHelper::parse_dictionary<int32_t, int32_t>(
	         ABVariables::PRODUCT_CANDY_VIDEO_FREE_LEVEL_SUBTRAHENDS.Value()))
		if (player_level <= PlayerManager::Level()) subtrahend = value;
	return CandyManager::get_definition_clamped(PlayerManager::get_candy_level_max() - subtrahend);
}

void IncentivizeManager::start_free_candy_cooldown()
{
	// The cooldown must be running before wait_for_free_candy(), which otherwise returns without
	// setting its timer. The event comes last, so that listeners who ask for the free candy
	// already find it gone.
	start_cooldown(s_cooldown_free_candy, ABVariables::PRODUCT_CANDY_VIDEO_FREE_COOLDOWN_MIN,
	               ABVariables::PRODUCT_CANDY_VIDEO_FREE_COOLDOWN_MAX);
	wait_for_free_candy();
	on_video_conditions_changed_event(IncentType::VideoCandyFree);
}

// Besides following each new cooldown, this is called by setup() for one that is already active
// then.
void IncentivizeManager::wait_for_free_candy()
{
	if (!s_cooldown_free_candy.IsActive()) return;
	const auto announce = [] { on_video_conditions_changed_event(IncentType::VideoCandyFree); };
	// The extra 0.1 seconds put the announcement after the cooldown's end. Listeners that ask
	// again at the exact end might still be told that there is no candy.
	wait_to_call(announce, s_wait_for_free_candy, s_cooldown_free_candy.SecondsRemaining() + 0.1);
}

} // namespace game
