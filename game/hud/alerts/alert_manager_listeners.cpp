// The events after which badge counts are recomputed.
#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/animal.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/events/festival/festival_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/quest.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/reward_base.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

void AlertManager::on_currency_reward_key_changed_listener(Currency& currency, double change, CurrencySource)
{
	if (change <= 0) return;
	for (const ProductRewardBundle* const product : ProductManager::get<ProductRewardBundle>()) {
		const double price = product->Price().Amount();
		if (price > currency.Amount() - change && price <= currency.Amount())
			set_reward_suppressed(product->TierType(), false);
	}
	update_facebook();
	update_reward();
}

void AlertManager::on_currency_vip_changed_listener()
{
	release(AlertType::VIP, SuppressionType::Session);
	update_vip();
}

void AlertManager::on_habitat_acquired_listener()
{
	if (!ProductManager::IsShopUnlocked()) return;
	set_active(AlertType::HabitatAcquired, 1);
	update_alerts();
}

void AlertManager::on_incent_displayed_listener(IncentType type)
{
	if (EnumHelper::is_tapjoy(type)) suppress(AlertType::TapjoyIncent, SuppressionType::Cooldown);
}

void AlertManager::on_points_changed_listener(IncentType type)
{
	if (EnumHelper::is_offerwall(type)) update_alerts();
}

void AlertManager::on_video_conditions_changed_listener(IncentType type)
{
	if (type != IncentType::VideoCandyFree) return;
	const Ptr<CandyDefinition> definition = IncentivizeManager::get_definition_free_candy();
	if (!definition || definition != s_candy_definition_video_free)
		release(AlertType::ProductCandy, SuppressionType::Session);
	s_candy_definition_video_free = definition;
	update_product_candy();
}

void AlertManager::on_quest_progress_listener(const Ptr<Quest>& quest)
{
	if (quest && quest->IsComplete()) update_quest();
}

void AlertManager::on_reward_claimed_listener(const Ptr<RewardBase>& reward)
{
	if (reward && reward->IsQuest()) update_quest();
}

void AlertManager::on_screen_show_listener(ScreenBase* screen)
{
	// Read before the update, which clears both counts on every screen but the habitat and the map.
	const bool had_tapjoy_incent = is_active(AlertType::TapjoyIncent);
	const bool had_video_incent = is_active(AlertType::VideoIncent);
	update_alerts();
	if (!screen || !screen->is_a(ScreenShop::CLASS_NAME)) return;
	if (had_tapjoy_incent) suppress(AlertType::TapjoyIncent, SuppressionType::Cooldown);
	if (had_video_incent) suppress(AlertType::VideoIncent, SuppressionType::Cooldown);
}

void AlertManager::on_ui_incent_listener(IncentType type)
{
	if (type == IncentType::Tapjoy) suppress(AlertType::TapjoyIncent, SuppressionType::Session);
}

void AlertManager::add_listeners()
{
	listen<&update_achievements>(Achievement::on_achievement_claimed_event);
	listen<&update_achievements>(Achievement::on_achievement_tier_complete_event);
	listen<&update_animal_gacha>(Animal::on_animal_acquired_event);
	listen<&update_queue_candy>(BoardManager::on_candy_box_created_event);
	listen<&update_queue_candy>(BoardManager::on_candy_created_event);
	listen<&update_queue_egg>(BoardManager::on_egg_box_created_event);
	listen<&update_queue_egg>(BoardManager::on_egg_created_event);
	listen<&on_currency_reward_key_changed_listener>(Currency::on_currency_reward_key_changed_event);
	listen<&update_animal_gacha>(Currency::on_currency_token_changed_event);
	listen<&update_fortune_wheel>(Currency::on_currency_token_changed_event);
	listen<&update_product_animal>(Currency::on_currency_treat_changed_event);
	listen<&on_currency_vip_changed_listener>(Currency::on_currency_vip_changed_event);
	listen<&update_festival>(FestivalManager::on_num_rewards_ready_changed_event);
	listen<&update_facebook>(hadrix::QVFacebookManager::on_requests_loaded_event);
	listen<&on_habitat_acquired_listener>(HabitatManager::on_habitat_acquired_event);
	listen<&on_incent_displayed_listener>(IncentivizeManager::on_incent_displayed_event);
	listen<&update_fortune_wheel>(hadrix::NetworkStateManager::OnConnectedEvent); // its video
	listen<&on_points_changed_listener>(IncentivizeManager::on_points_changed_event);
	listen<&on_video_conditions_changed_listener>(IncentivizeManager::on_video_conditions_changed_event);
	listen<&update_quick_buy_increment>(PlayerManager::on_player_level_changed_event);
	listen<&update_animal_gacha>(ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&update_product_pack>(ProductManager::on_product_pack_changed_event);
	listen<&update_profit_boost>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&update_profit_boost>(ProfitBoostManager::on_profit_boost_expired_event);
	listen<&update_profit_boost>(ProfitBoostManager::on_profit_boost_upgraded_event);
	listen<&on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&update_quest>(QuestManager::on_quest_activated_event);
	listen<&update_queue_candy>(QueueManager::on_queue_candy_changed_event);
	listen<&update_queue_egg>(QueueManager::on_queue_egg_changed_event);
	listen<&on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
	listen<&on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&on_ui_incent_listener>(UIManager::on_ui_incent_event);
	listen<&update_video_event>(VideoEventManager::on_video_event_state_changed_event);
}

} // namespace game
