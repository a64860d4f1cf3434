// Which game events count for which quests.
#include "game/ads/incentivize_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy_definition.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/quests/quest_manager.h"
#include "game/quests/quest_meta_data.h"
#include "game/rewards/reward_bundle.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"

#include <cmath>

namespace game {

// Time between the claim of a quest's reward and the removal of the paid quest from its slot.
static constexpr float DELAY_REMOVE_COMPLETED = 0.1f; // seconds

// Stands in for the lineage in events that carry none of their own.
static LineageType active_lineage() { return LineageManager::ActiveLineageType(); }

// ---- Routing

void QuestManager::update_quest_progress(QuestType type, const Arguments& arguments)
{
	// Nothing counts while quests are locked, and without an active quest of this type there is no
	// need to build the record.
	if (!IsUnlocked() || !is_active(type)) return;
	// The record is local because a quest that completes starts another routing inside this one.
	QuestMetaData meta_data;
	// The active festival's type travels with the arguments, so that quests can be matched against
	// it as well.
	meta_data.set(type, {FestivalManager::ActiveFestivalType(), arguments});
	// Slots are read one at a time through a local pointer, which keeps the quest alive while
	// update_progress raises events. Those can lead back into this method through
	// on_quest_progress_listener.
	for (int32_t i = 0; i < NUM_QUESTS; ++i)
		if (const Ptr<Quest> quest = get_quest_active(i); quest && quest->is_relevant(&meta_data))
			quest->update_progress(meta_data.Value);
}

// Routes an event, without building its argument list unless a quest waits for it.
template<class... A> static void count(QuestType type, const A&... arguments)
{
	// Only the wrapping in engine::Value is saved here; the caller has already evaluated the
	// arguments themselves. They are passed by position, so changing their order for a type must
	// be matched wherever that type's arguments are read.
	if (QuestManager::is_active(type))
		QuestManager::update_quest_progress(type, {engine::Value(arguments)...});
}

void QuestManager::update_quest_progress(const Currency& currency, double delta, CurrencySource source)
{
	// The sign selects the quest type and the amount is passed without it: a delta of -250 counts
	// as 250 for SpendCurrency. A delta of 0 also goes to SpendCurrency, with an amount of 0.
	count(delta > 0 ? QuestType::AcquireCurrency : QuestType::SpendCurrency, active_lineage(),
	      currency.CurrencyType(), std::abs(delta), source);
}

void QuestManager::update_quest_progress(const ProductStandard* product)
{
	if (!product) return;
	// One list serves both quest types below. It is built on each call, even if no product quest
	// is active.
	const Arguments arguments{active_lineage(),
	                          product->ProductType(),
	                          ProductManager::get_egg_type(product),
	                          ProductManager::get_habitat_type(product),
	                          get_candy_definition(product),
	                          1};
	update_quest_progress(QuestType::Product, arguments);
	// A product visible in the shop counts twice, once for each type; a hidden one counts for
	// Product alone.
	if (product->IsVisibleInShop()) update_quest_progress(QuestType::ProductShop, arguments);
}

// Candies and candy upgrades both lead to a candy's definition. A null product is fine here, since
// dynamic_cast turns it into null again.
Ptr<CandyDefinition> QuestManager::get_candy_definition(const ProductStandard* product)
{
	if (const auto* const candy = dynamic_cast<const ProductCandy*>(product)) return candy->Definition();
	const auto* const upgrade = dynamic_cast<const ProductCandyUpgrade*>(product);
	return upgrade ? upgrade->Definition() : nullptr;
}

// ---- What each event means

struct QuestManager::Listeners {
	// Shared by the listeners that can open up room for a quest. Several requests in a row leave a
	// single assignment waiting, because each replaces the one before.
	static void request_assignment() { queue_assign_quests(DELAY_OVERRIDE); }

	// Keeps the order of arguments the same for acquired and renamed animals. AnimalEvolve builds
	// its own list because it adds the evolution line.
	static void count_animal(QuestType type, const Animal& animal)
	{
		count(type, animal.LineageType(), animal.HabitatType(), animal.AnimalCategory(), animal.AnimalType(),
		      animal.Rarity(), 1);
	}

	static void on_animal_acquired_listener(const Ptr<Animal>& animal)
	{
		count_animal(QuestType::AcquireAnimal, *animal);
		// Quests unlock when an animal is acquired at a sufficient level, not when the level is
		// reached. With a requirement of 5, a player who gets to level 5 stays locked until the
		// next animal arrives. Without a configured requirement the value is 0, so the first
		// animal unlocks them.
		if (IsUnlocked() || PlayerManager::Level() < PlayerLevelRequirement()) return;
		// Must come before the request, since assign_quests returns at once while quests are
		// locked.
		s_is_unlocked = true;
		request_assignment();
	}

	static void on_animal_evolved_listener(const Ptr<Animal>& animal, AnimalType previous, AnimalType)
	{
		// The species that evolved is what counts, not the one it became, so category, type,
		// rarity and line come from the previous type's definition. Lineage and habitat are read
		// from the animal itself. Without a definition for the previous type nothing is counted.
		if (const Ptr<AnimalDefinition> species = AnimalManager::get_definition(previous))
			count(QuestType::AnimalEvolve, animal->LineageType(), animal->HabitatType(),
			      species->AnimalCategory(), species->AnimalType(), species->Rarity(),
			      species->AnimalEvolutionLine(), 1);
	}

	static void on_animal_name_changed_listener(const Ptr<Animal>& animal, const std::string&,
	                                            const std::string&)
	{
		count_animal(QuestType::AnimalRename, *animal);
	}

	static void on_candy_merged_listener(const CandyMergeData& merge)
	{
		// One merge can serve both types. The test repeats the one in count because the shared
		// CandyMergeArgument would otherwise be allocated for each merge before count could turn
		// it away.
		for (const QuestType type : {QuestType::MergeCandy, QuestType::MergeCombo})
			if (is_active(type))
				count(type, active_lineage(), std::make_shared<CandyMergeArgument>(merge), 1);
	}

	static void on_currency_changed_listener(Currency& currency, double delta, CurrencySource source)
	{
		update_quest_progress(currency, delta, source);
	}

	static void on_currency_soft_changed_listener(Currency& currency, double delta, CurrencySource source)
	{
		// Income of soft currency is dropped here, so this listener feeds SpendCurrency quests but
		// never AcquireCurrency ones. The other currencies go through
		// on_currency_changed_listener, which passes both directions on.
		if (delta < 0) update_quest_progress(currency, delta, source);
	}

	static void on_egg_accelerated_listener(const Ptr<Egg>& egg)
	{
		count(QuestType::EggAccelerate, egg->EggType(), 1);
	}

	static void on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>&, bool /*is_duplicate*/)
	{
		// A hatched duplicate counts like any other egg.
		count(QuestType::EggHatch, egg->EggType(), 1);
		// is_available refuses egg categories while an egg is on the board, so a hatching can make
		// them available again.
		request_assignment();
	}

	static void on_festival_state_changed_listener()
	{
		// Once the festival is gone its chain returns to the first quest, ready for the next
		// festival. In the other states the position is kept.
		if (FestivalManager::FeatureState() == FeatureState::Invalid)
			set_current_index(QuestCategory::Festival, 0);
		request_assignment();
	}

	static void on_incent_complete_listener(IncentType type, int32_t /*points*/)
	{
		// The points are ignored: a completed offer counts as 1 whatever it was worth.
		count(QuestType::Incent, active_lineage(), type, 1);
	}

	static void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& event)
	{
		count(QuestType::LuckyEvent, event->LineageType(), event->LuckyEventType(), 1);
		// A boosted event advances both types, since the plain claim has already been counted
		// above.
		if (event->IsBoosted())
			count(QuestType::LuckyEventBoost, event->LineageType(), event->LuckyEventType(), 1);
	}

	static void on_player_level_changed_listener(int32_t previous, int32_t level)
	{
		// A single change can pass several requirements. Going from level 4 to 8 with requirements
		// of 5, 7 and 12 passes 5 and 7; the second request merely replaces the first. A level
		// that passes no requirement requests nothing.
		for (const int32_t requirement : s_player_level_requirements)
			if (previous < requirement && requirement <= level) request_assignment();
	}

	// Serves every kind of product, whatever else its event carries.
	static constexpr auto on_product_purchased_listener = [](const ProductStandard& product, const auto&...) {
		update_quest_progress(&product);
	};

	static void on_profit_boost_activated_listener(LineageType lineage, ProfitBoostSource)
	{
		count(QuestType::ProfitBoostActivated, lineage, 1);
	}

	static void on_profit_boost_upgraded_listener(LineageType lineage)
	{
		count(QuestType::ProfitBoostUpgraded, lineage, 1);
	}

	static void on_quest_progress_listener(const Ptr<Quest>& quest)
	{
		// Runs within the routing that advanced the quest, so completing one quest can advance a
		// QuestCompleted quest in the same call.
		if (quest->IsComplete()) count(QuestType::QuestCompleted, active_lineage(), 1);
	}

	static void on_reward_bundle_claimed_listener(const Ptr<RewardBundle>& bundle)
	{
		count(QuestType::AcquireReward, active_lineage(), bundle->TierType(), bundle->RewardSource(), 1);
		// Bundles from other sources leave the slots alone. The delayed call does not remember
		// which quest was paid; it removes those that are complete and claimed by then.
		if (bundle->RewardSource() == RewardSource::Quest)
			wait_to_call(&remove_quests_completed, s_wait_to_remove_quests_completed, DELAY_REMOVE_COMPLETED);
	}

	static void on_screen_show_listener(ScreenBase* screen)
	{
		// Only these two screens count; showing another one has no effect on quests.
		if (screen->is_a(ScreenAnimalInventory::CLASS_NAME))
			count(QuestType::ShowScreenAnimalInventory, active_lineage(), 1);
		else if (screen->is_a(ScreenShop::CLASS_NAME))
			count(QuestType::ShowScreenShop, active_lineage(), 1);
	}

	static void on_tournament_enroll_listener() { count(QuestType::TournamentEnroll, active_lineage(), 1); }

	static void on_video_event_state_changed_listener()
	{
		// As with the festival, the chain starts over once the event has ended, and the new state
		// may allow or rule out its quests.
		if (VideoEventManager::FeatureState() == FeatureState::Invalid)
			set_current_index(QuestCategory::VideoEvent, 0);
		request_assignment();
	}

	// A claim is not saved, so a quest that was saved beside its paid reward would pay again after a restart.
	static void on_save_system_write_started_listener()
	{
		// Order matters: the first call puts paid quests on the list and starts their slots' rest,
		// the second empties those slots at once. Leaving that to the next frame would let the
		// quests still be in their slots when saving begins.
		remove_quests_completed();
		destroy_quests();
	}
};

void QuestManager::add_listeners()
{
	using L = Listeners;
	// The lambda captures nothing, so it can serve as a template argument, and its generic
	// parameters fit the differing signatures of the purchase events.
	constexpr auto on_purchased = L::on_product_purchased_listener;
	// Makes repeated calls harmless: without it a second call would register the listeners twice
	// and events would count double.
	remove_listeners();
	listen<&L::on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&L::on_animal_evolved_listener>(Animal::on_animal_evolved_event);
	listen<&L::on_animal_name_changed_listener>(Animal::on_animal_name_changed_event);
	listen<&L::on_candy_merged_listener>(BoardManager::on_candy_merged_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_festival_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_premium_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_reward_key_changed_event);
	// Soft currency has its own listener, which lets only spending through. Using the common one
	// here would make income count too.
	listen<&L::on_currency_soft_changed_listener>(Currency::on_currency_soft_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_token_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_treat_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_vip_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_vip_time_changed_event);
	listen<&L::on_currency_changed_listener>(Currency::on_currency_xp_changed_event);
	listen<&L::on_egg_accelerated_listener>(Egg::on_egg_accelerated_event);
	listen<&L::on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&L::on_festival_state_changed_listener>(FestivalManager::on_festival_state_changed_event);
	listen<&L::request_assignment>(HabitatManager::on_habitat_socket_acquired_event);
	listen<&L::on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&L::on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	// A rest ends at a stored time, which may have passed during the pause.
	listen<&L::request_assignment>(Main::on_main_unpause_event);
	listen<&L::on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	// Each kind of product raises its own event, so a new kind advances quests through these
	// listeners only after its event has been added to this list.
	listen<on_purchased>(ProductAnimal::on_product_animal_purchased_event);
	listen<on_purchased>(ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	listen<on_purchased>(ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<on_purchased>(ProductCandy::on_product_candy_purchased_event);
	listen<on_purchased>(ProductCurrencySoft::on_product_currency_soft_purchased_event);
	listen<on_purchased>(ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
	listen<on_purchased>(ProductCurrencyTreat::on_product_currency_treat_purchased_event);
	listen<on_purchased>(ProductEgg::on_product_egg_purchased_event);
	listen<on_purchased>(ProductEggAccelerate::on_product_egg_accelerate_purchased_event);
	listen<on_purchased>(ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
	listen<on_purchased>(ProductFortuneWheel::on_product_fortune_wheel_purchased_event);
	listen<on_purchased>(ProductLuckyEvent::on_product_lucky_event_purchased_event);
	listen<on_purchased>(ProductRewardBundle::on_product_reward_bundle_purchased_event);
	listen<on_purchased>(ProductTokenGacha::on_product_token_gacha_purchased_event);
	listen<on_purchased>(ProductWelcomeBack::on_product_welcome_back_double_purchased_event);
	listen<&L::on_profit_boost_activated_listener>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&L::on_profit_boost_upgraded_listener>(ProfitBoostManager::on_profit_boost_upgraded_event);
	// This closes the loop between quests: progress made by one is itself an event that others can
	// count.
	listen<&L::on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&L::on_reward_bundle_claimed_listener>(RewardBundle::on_reward_bundle_claimed_event);
	listen<&L::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&L::on_tournament_enroll_listener>(TournamentManager::on_tournament_enroll_event);
	listen<&L::request_assignment>(TournamentManager::on_tournament_state_changed_event);
	listen<&L::on_video_event_state_changed_listener>(VideoEventManager::on_video_event_state_changed_event);
	listen<&L::on_save_system_write_started_listener>(SaveSystem::on_save_system_write_started_event);
}

} // namespace game
