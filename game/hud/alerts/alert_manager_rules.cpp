// How each badge count follows from the state of its feature.
#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/social/facebook_reward_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/math_helper_quib.h"

namespace game {

static constexpr double VIP_SECONDS_EXPIRING = 14'400;

// ---- Counts that their features keep

// Counts afresh, because a tier is announced before the manager's poll has finished its own count.
void AlertManager::update_achievements()
{
	set_active(AlertType::Achievements, AchievementManager::get_num_ready());
}

void AlertManager::update_festival() { set_active(AlertType::Festival, FestivalManager::NumRewardsReady()); }
void AlertManager::update_queue_candy() { set_active(AlertType::QueueCandy, QueueManager::NumCandy()); }
void AlertManager::update_queue_egg() { set_active(AlertType::QueueEgg, QueueManager::NumEgg()); }
void AlertManager::update_video_event() { set_active(AlertType::VideoEvent, 0); }

void AlertManager::update_facebook()
{
	FacebookRewardManager::clean_up_requests();
	const bool is_available = FacebookRewardManager::IsAvailable();
	set_active(AlertType::FacebookRequests,
	           is_available ? int32_t(hadrix::QVFacebookManager::Requests().size()) : 0);
}

void AlertManager::update_quest()
{
	set_active(AlertType::QuestProgress, QuestManager::is_progress_unseen());
	set_active(AlertType::QuestReward, QuestManager::is_reward_available());
}

void AlertManager::update_tournament()
{
	const bool is_enrolled = TournamentManager::IsEnrolled();
	set_active(AlertType::TournamentFriendIndex,
	           is_enrolled && TournamentManager::FriendIndex() != TournamentManager::PreviousFriendIndex());
	set_active(AlertType::TournamentPercentile,
	           is_enrolled && TournamentManager::Percentile() != TournamentManager::PreviousPercentile());
}

// ---- Tokens, boosts and VIP

// Counts the player's tokens of a tier, and its products that can be bought now for anything else. Returns 0
// while the gacha would refuse them, because the player owns every species that the tier could bring.
static int32_t get_num_gacha_spins(TierType tier_type, CurrencyType token)
{
	const auto products =
	    ProductManager::find_all<ProductAnimalGacha>([&](const ProductAnimalGacha& product) {
		    return product.TierType() == tier_type && product.PriceCurrencyType() != token &&
		           product.IsAvailable() && CurrencyManager::has_amount(product.Price());
	    });
	const int32_t count =
	    MathHelperQuib::to_int(CurrencyManager::get_amount(token) + double(products.size()));
	return count > 0 && AnimalGachaManager::can_award_new(tier_type) ? count : 0;
}

void AlertManager::update_animal_gacha()
{
	struct Tier {
		TierType tier_type;
		CurrencyType token;
		AlertType alert_type;
		int32_t count = 0;
	};
	Tier tiers[] = {{TierType::Bronze, CurrencyType::TokenGachaBronze, AlertType::AnimalGachaBronze},
	                {TierType::Silver, CurrencyType::TokenGachaSilver, AlertType::AnimalGachaSilver},
	                {TierType::Gold, CurrencyType::TokenGachaGold, AlertType::AnimalGachaGold}};
	double total = 0;
	if (AnimalGachaManager::IsUnlocked())
		for (Tier& tier : tiers) {
			tier.count = get_num_gacha_spins(tier.tier_type, tier.token);
			if (tier.count > get_num_active(tier.alert_type))
				release(AlertType::AnimalGacha, SuppressionType::Session);
			total += tier.count;
		}
	set_active(AlertType::AnimalGacha, MathHelperQuib::to_int(total));
	for (const Tier& tier : tiers) set_active(tier.alert_type, tier.count);
}

void AlertManager::update_fortune_wheel()
{
	if (!FortuneWheelManager::IsAvailable()) return;
	set_active(AlertType::FortuneWheel, CurrencyManager::get_amount(CurrencyType::TokenFortuneWheel) >= 1);
	set_active(AlertType::FortuneWheelVideo, FortuneWheelManager::IsIncentAvailable());
}

void AlertManager::update_profit_boost()
{
	set_active(AlertType::ProfitBoost,
	           CurrencyManager::get_amount(CurrencyType::TokenProfitBoost) >= 1 ||
	               ProfitBoostManager::is_expiring(LineageManager::ActiveLineageType()));
}

void AlertManager::update_vip()
{
	const bool has_news = VIPManager::SecondsRemaining() <= VIP_SECONDS_EXPIRING || VIPManager::IsNewLevel();
	set_active(AlertType::VIP, VIPManager::Level() >= 1 && has_news);
}

// ---- Products

void AlertManager::update_products()
{
	update_product_animal();
	update_product_candy();
	update_product_pack();
}

void AlertManager::update_product_animal()
{
	if (ScreenManager::is_active<ScreenShop>()) {
		if (is_active(AlertType::HabitatAcquired)) return set_active(AlertType::HabitatAcquired, 0);
		if (is_active(AlertType::ProductAnimal))
			return suppress(AlertType::ProductAnimal, SuppressionType::Session);
	}
	set_active(AlertType::ProductAnimal, ProductManager::can_buy_new_animal());
}

void AlertManager::update_product_candy()
{
	const ProductCandy* const for_gems = ProductManager::find<ProductCandy>(
	    [](const ProductCandy& product) { return product.PriceCurrencyType() == CurrencyType::Premium; });
	if (for_gems && !for_gems->IsAvailable()) return set_active(AlertType::ProductCandy, 0);
	const bool is_offered =
	    IncentivizeManager::get_definition_free_candy() && !is_suppressed(AlertType::ProductCandyVideoFree);
	set_active(AlertType::ProductCandy, is_offered);
	set_active(AlertType::ProductCandyVideoFree, is_offered);
}

void AlertManager::update_product_pack()
{
	if (!ProductManager::IsShopUnlocked() || is_active(AlertType::TapjoyPoints) ||
	    !ScreenManager::is_home_active())
		return set_active(AlertType::ProductPack, 0);
	const bool has_pack = ProductManager::get_active_product_pack() &&
	                      (!is_on_cooldown(AlertType::ProductPack) || ProductManager::IsPackPendingStart());
	if (has_pack) release(AlertType::ProductPack, SuppressionType::Cooldown);
	set_active(AlertType::ProductPack, has_pack);
	set_active(AlertType::ProductRewardBundle,
	           !has_pack && ProductManager::ProductRewardFreeSecondsRemaining() <= 0);
}

void AlertManager::update_reward()
{
	const auto crates = ProductManager::find_all<ProductRewardBundle>([](const ProductRewardBundle& product) {
		return !is_reward_suppressed(product.TierType()) && CurrencyManager::has_amount(product.Price());
	});
	set_active(AlertType::Reward, int32_t(crates.size()));
}

void AlertManager::update_quick_buy_increment(int32_t level_previous, int32_t)
{
	if (is_active(AlertType::QuickBuyIncrement)) return;
	const int32_t candy_level_max = PlayerManager::get_candy_level_max();
	if (CandyManager::QuickBuy() >= candy_level_max) return set_active(AlertType::QuickBuyIncrement, 0);
	release(AlertType::QuickBuyIncrement, SuppressionType::Session);
	set_active(AlertType::QuickBuyIncrement,
	           PlayerManager::get_candy_level_max(level_previous) < candy_level_max);
}

// ---- Videos and offerwalls

void AlertManager::update_offerwall_points()
{
	const bool is_home = ScreenManager::is_home_active();
	set_active(AlertType::IronSourcePoints,
	           is_home && IncentivizeManager::has_points(IncentType::IronSource));
	set_active(AlertType::TapjoyPoints, is_home && IncentivizeManager::has_points(IncentType::Tapjoy));
	if (!is_home || !IncentivizeManager::has_points(IncentType::Offerwall)) return;
	set_active(AlertType::ProductPack, 0);
	set_active(AlertType::ProductRewardBundle, 0);
}

void AlertManager::update_tapjoy_incent()
{
	set_active(
	    AlertType::TapjoyIncent,
	    hadrix::NetworkStateManager::isConnected() && IncentivizeManager::is_available(IncentType::Tapjoy) &&
	        ProductManager::IsShopUnlocked() && ScreenManager::is_home_active() &&
	        !CurrencyManager::has_amount_currency_premium(Data()->m_currency_premium_threshold_tapjoy));
}

void AlertManager::update_video_incent()
{
	set_active(AlertType::VideoIncent, ScreenManager::is_home_active() && WidgetShopRowVideo::IsAvailable());
}

} // namespace game
