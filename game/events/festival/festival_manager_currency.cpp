// What earns festival currency, and how much.
#include "game/events/festival/festival_manager.h"

#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/board/board_manager.h"
#include "game/board/candy_definition.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_definition.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rules/currency_rules.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"

namespace game {

// ---- Amounts

double FestivalManager::get_currency_festival_per_animal(const Ptr<Animal>& animal)
{
	return animal ? get_currency_festival_per_animal(animal->Rarity()) : 0;
}

double FestivalManager::get_currency_festival_per_animal(Rarity rarity)
{
	return s_definition ? s_definition->get_currency_festival_per_animal(rarity) : 0;
}

double FestivalManager::get_currency_festival_per_animal_evolve(const Ptr<Animal>& animal)
{
	return animal ? get_currency_festival_per_animal_evolve(animal->Rarity()) : 0;
}

double FestivalManager::get_currency_festival_per_animal_evolve(Rarity rarity)
{
	return s_definition ? s_definition->get_currency_festival_per_animal_evolve(rarity) : 0;
}

double FestivalManager::get_currency_festival_per_animal_gacha(TierType tier_type)
{
	return s_definition ? s_definition->get_currency_festival_per_animal_gacha(tier_type) : 0;
}

double FestivalManager::get_currency_festival_per_candy(const Ptr<CandyDefinition>& definition)
{
	return definition
	           ? get_currency_festival_per_candy(definition->Level() - PlayerManager::get_candy_level_max())
	           : 0;
}

double FestivalManager::get_currency_festival_per_candy(int32_t level_delta)
{
	return s_definition ? s_definition->get_currency_festival_per_candy(level_delta) : 0;
}

double FestivalManager::get_currency_festival_per_currency_premium(const CurrencyDelta& price)
{
	const bool is_spent_on_product =
	    price.IsCurrencyPremium() && EnumHelper::is_product(price.CurrencySource());
	return is_spent_on_product ? get_currency_festival_per_currency_premium(price.Amount()) : 0;
}

double FestivalManager::get_currency_festival_per_currency_premium(double amount)
{
	return s_definition ? s_definition->get_currency_festival_per_currency_premium(amount) : 0;
}

double FestivalManager::get_currency_festival_per_egg_hatch(const Ptr<Egg>& egg)
{
	return egg ? get_currency_festival_per_egg_hatch(egg->EggType()) : 0;
}

double FestivalManager::get_currency_festival_per_egg_hatch(EggType egg_type)
{
	return s_definition ? s_definition->get_currency_festival_per_egg_hatch(egg_type) : 0;
}

double FestivalManager::get_currency_festival_per_fortune_wheel(bool is_jackpot)
{
	return s_definition ? s_definition->get_currency_festival_per_fortune_wheel(is_jackpot) : 0;
}

double FestivalManager::get_currency_festival_per_lucky_event(const Ptr<LuckyEvent>& lucky_event)
{
	return lucky_event && s_definition ? s_definition->get_currency_festival_per_lucky_event() : 0;
}

double FestivalManager::get_currency_festival_per_lucky_event(LuckyEventType)
{
	return s_definition ? s_definition->get_currency_festival_per_lucky_event() : 0;
}

double FestivalManager::get_currency_festival_per_merge_combo(int32_t length)
{
	return s_definition ? s_definition->get_currency_festival_per_merge_combo(length) : 0;
}

double FestivalManager::get_currency_festival_per_product(const ProductBase* product)
{
	const auto* const standard = dynamic_cast<const ProductStandard*>(product);
	return standard ? get_currency_festival_per_product(standard, standard->Price()) : 0;
}

double FestivalManager::get_currency_festival_per_product(const ProductStandard* product,
                                                          const CurrencyDelta& price)
{
	if (!product || !price.IsValid()) return 0;
	const auto* const candy = dynamic_cast<const ProductCandy*>(product);
	return (candy ? get_currency_festival_per_candy(candy->Definition()) : 0) +
	       get_currency_festival_per_currency_premium(price);
}

double FestivalManager::get_currency_festival_per_reward_bundle(TierType tier_type)
{
	return s_definition ? s_definition->get_currency_festival_per_reward_bundle(tier_type) : 0;
}

// ---- Crediting

static void credit(double amount, CurrencySource source)
{
	if (FestivalManager::IsActive() && amount > 0)
		CurrencyManager::add_amount(CurrencyType::Festival, amount, source);
}

static void on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>&, bool)
{
	credit(FestivalManager::get_currency_festival_per_egg_hatch(egg), CurrencySource::EggHatch);
}

static void on_merge_combo_ended_listener(BoardSocket&, int32_t length, int32_t)
{
	credit(FestivalManager::get_currency_festival_per_merge_combo(length), CurrencySource::MergeCombo);
}

// `Goods` are the candy or egg that some purchase events carry.
template<CurrencySource SOURCE, class... Goods>
static void on_product_purchased_listener(ProductStandard& product, const Ptr<Goods>&...,
                                          const CurrencyDelta& price, PurchaseType, ValidationBehavior*)
{
	credit(FestivalManager::get_currency_festival_per_product(&product, price), SOURCE);
}

template<CurrencySource SOURCE, class... Goods, class Event> static void credit_purchases(Event& event)
{
	FestivalManager::listen<&on_product_purchased_listener<SOURCE, Goods...>>(event);
}

static void on_product_animal_evolve_purchased_listener(ProductAnimalEvolve&, const Ptr<Animal>& animal,
                                                        const CurrencyDelta&, PurchaseType,
                                                        ValidationBehavior*)
{
	credit(FestivalManager::get_currency_festival_per_animal_evolve(animal),
	       CurrencySource::ProductAnimalEvolve);
}

static void on_product_animal_gacha_purchased_listener(ProductAnimalGacha& product,
                                                       const CurrencyDelta& price, PurchaseType,
                                                       ValidationBehavior*)
{
	constexpr CurrencySource SOURCE = CurrencySource::ProductAnimalGacha;
	credit(FestivalManager::get_currency_festival_per_animal_gacha(product.TierType()), SOURCE);
	credit(FestivalManager::get_currency_festival_per_product(&product, price), SOURCE);
}

static void on_product_fortune_wheel_purchased_listener()
{
	credit(FestivalManager::get_currency_festival_per_fortune_wheel(FortuneWheelManager::IsJackpot()),
	       CurrencySource::ProductFortuneWheel);
}

void FestivalManager::add_currency_listeners()
{
	using Source = CurrencySource;
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_merge_combo_ended_listener>(BoardManager::on_merge_combo_ended_event);
	listen<&on_product_animal_evolve_purchased_listener>(
	    ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	listen<&on_product_animal_gacha_purchased_listener>(
	    ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&on_product_fortune_wheel_purchased_listener>(
	    ProductFortuneWheel::on_product_fortune_wheel_purchased_event);

	credit_purchases<Source::ProductAnimal>(ProductAnimal::on_product_animal_purchased_event);
	credit_purchases<Source::ProductCandy, Candy>(ProductCandy::on_product_candy_purchased_event);
	credit_purchases<Source::ProductCurrencySoft>(
	    ProductCurrencySoft::on_product_currency_soft_purchased_event);
	credit_purchases<Source::ProductCurrencySoftExchange>(
	    ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
	credit_purchases<Source::ProductCurrencyTreat>(
	    ProductCurrencyTreat::on_product_currency_treat_purchased_event);
	credit_purchases<Source::ProductEgg, Egg>(ProductEgg::on_product_egg_purchased_event);
	credit_purchases<Source::ProductEggAccelerate>(
	    ProductEggAccelerate::on_product_egg_accelerate_purchased_event);
	credit_purchases<Source::ProductEggHybrid, Egg>(ProductEggHybrid::on_product_egg_hybrid_purchased_event);
	credit_purchases<Source::ProductLuckyEvent>(ProductLuckyEvent::on_product_lucky_event_purchased_event);
	credit_purchases<Source::ProductRewardBundle>(
	    ProductRewardBundle::on_product_reward_bundle_purchased_event);
	credit_purchases<Source::ProductTokenGacha>(ProductTokenGacha::on_product_token_gacha_purchased_event);
	credit_purchases<Source::ProductWelcomeBack>(
	    ProductWelcomeBack::on_product_welcome_back_double_purchased_event);
}

} // namespace game
