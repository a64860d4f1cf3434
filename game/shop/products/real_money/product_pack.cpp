#include "game/shop/products/real_money/product_pack.h"

#include "engine/content/texts.h"
#include "engine/values/number_text.h"
#include "framework/iap/iap_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/difficulty.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/reward_queries.h"
#include "game/shop/product_manager.h"
#include "game/text/list_texts.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <limits>

namespace game {

using engine::Texts;
using hadrix::ABVariables;

namespace {

constexpr int32_t UNLIMITED = INT32_MAX;
constexpr int32_t FIRST_REWARD_ENTRY = 3; // of a pack's text
constexpr int SUNDAY = 0;
constexpr int SATURDAY = 6;

struct Kind {
	ProductTypeIAP type;
	ABVariables::Text terms;
	int32_t num_purchases_max;
};

constexpr Kind KINDS[] = {
    {ProductTypeIAP::PackCurrencySoft, ABVariables::SHOP_PACKS_PACK_DETAILS_CURRENCY_SOFT, UNLIMITED},
    {ProductTypeIAP::PackDesertCactus, ABVariables::SHOP_PACKS_PACK_DETAILS_DESERT_CACTUS, 1},
    {ProductTypeIAP::PackDragon, ABVariables::SHOP_PACKS_PACK_DETAILS_DRAGON, 1},
    {ProductTypeIAP::PackFestival, ABVariables::SHOP_PACKS_PACK_DETAILS_FESTIVAL, UNLIMITED},
    {ProductTypeIAP::PackFirstMonth, ABVariables::SHOP_PACKS_PACK_DETAILS_FIRST_MONTH, 1},
    {ProductTypeIAP::PackFirstWeek, ABVariables::SHOP_PACKS_PACK_DETAILS_FIRST_WEEK, 1},
    {ProductTypeIAP::PackForestAutumn, ABVariables::SHOP_PACKS_PACK_DETAILS_FOREST_AUTUMN, 1},
    {ProductTypeIAP::PackGaia, ABVariables::SHOP_PACKS_PACK_DETAILS_GAIA, 1},
    {ProductTypeIAP::PackHeroic, ABVariables::SHOP_PACKS_PACK_DETAILS_HEROIC, 1},
    {ProductTypeIAP::PackIceBlue, ABVariables::SHOP_PACKS_PACK_DETAILS_ICE_BLUE, 1},
    {ProductTypeIAP::PackJungleAmazon, ABVariables::SHOP_PACKS_PACK_DETAILS_JUNGLE_AMAZON, 1},
    {ProductTypeIAP::PackMountainPurple, ABVariables::SHOP_PACKS_PACK_DETAILS_MOUNTAIN_PURPLE, 1},
    {ProductTypeIAP::PackQuest, ABVariables::SHOP_PACKS_PACK_DETAILS_QUEST, UNLIMITED},
    {ProductTypeIAP::PackRoyal, ABVariables::SHOP_PACKS_PACK_DETAILS_ROYAL, 1},
    {ProductTypeIAP::PackSavannahTree, ABVariables::SHOP_PACKS_PACK_DETAILS_SAVANNAH_TREE, 1},
    {ProductTypeIAP::PackStarter, ABVariables::SHOP_PACKS_PACK_DETAILS_STARTER, 1},
    {ProductTypeIAP::PackTokenGacha, ABVariables::SHOP_PACKS_PACK_DETAILS_TOKEN_GACHA, 1},
    {ProductTypeIAP::PackTundraDusk, ABVariables::SHOP_PACKS_PACK_DETAILS_TUNDRA_DUSK, 1},
    {ProductTypeIAP::PackWeekend, ABVariables::SHOP_PACKS_PACK_DETAILS_WEEKEND, UNLIMITED},
    {ProductTypeIAP::PackWolf, ABVariables::SHOP_PACKS_PACK_DETAILS_WOLF, 1},
};

const Kind* find_kind(ProductTypeIAP type)
{
	const Kind* const kind = std::ranges::find(KINDS, type, &Kind::type);
	return kind != std::end(KINDS) ? kind : nullptr;
}

bool has_run_short()
{
	constexpr CurrencyType CURRENCIES[] = {CurrencyType::Premium, CurrencyType::Soft};
	return ProductManager::is_any_not_enough_currency_viewed(CURRENCIES);
}

// Treats buy animals of the furthest habitat and evolutions.
bool can_use_treats()
{
	return !HabitatManager::is_last_acquired() ||
	       !ProductManager::get_active_product_animals_unacquired().empty() ||
	       std::ranges::any_of(AnimalManager::get_animals(), [](const Ptr<Animal>& animal) {
		       return AnimalManager::is_able_to_evolve(animal);
	       });
}

// Returns whether the player gets all of the festival currency before the goal is reached.
bool can_use_balloons(double amount, int32_t goal)
{
	return FestivalManager::can_use_currency() &&
	       CurrencyManager::get_amount(CurrencyType::Festival) + amount <= goal;
}

// Returns false for an owned species, for treats and the crates that hold them once treats buy nothing more,
// for festival currency beyond `balloon_goal`, and for more gacha tokens than can bring a new species now.
bool can_use(const Ptr<RewardDefinition>& definition, int32_t balloon_goal)
{
	if (const auto* const animal = dynamic_cast<const RewardDefinitionAnimal*>(definition.get()))
		return !AnimalManager::is_acquired(animal->AnimalType());
	if (definition && definition->is_crate()) return can_use_treats();
	const auto* const currency = dynamic_cast<const RewardDefinitionCurrency*>(definition.get());
	if (!currency) return true;
	const CurrencyType type = currency->CurrencyType();
	if (type == CurrencyType::Festival) return can_use_balloons(currency->MaxValue(), balloon_goal);
	if (type == CurrencyType::Treat) return can_use_treats();
	const TierType spin = AnimalGachaManager::get_tier_type(type);
	return spin == TierType::Invalid ||
	       CurrencyManager::get_amount(type) + currency->MaxValue() <= AnimalGachaManager::get_num_new(spin);
}

} // namespace

// ---- Terms

void ProductPack::setup()
{
	ProductCurrencyPremium::setup();
	if (const Kind* const kind = find_kind(m_product_type)) setup(kind->terms.Value());
}

void ProductPack::setup(const std::string& terms)
{
	m_ab_variable_data = terms;
	m_reward_definitions.clear();
	const std::vector<std::string> entries = StringHelper::split_list(terms);
	if (std::ssize(entries) < FIRST_REWARD_ENTRY) return;

	const auto sort_order = engine::parse_int(entries[0]);
	const auto relative_value = engine::parse_double(entries[1]);
	const auto duration = engine::parse_double(entries[2]);
	m_sort_order = sort_order.value_or(0);
	if (!sort_order || !relative_value || !duration) return;
	m_relative_value = float(*relative_value);
	m_duration = *duration;
	m_reward_definitions = RewardManager::parse_definitions(entries, FIRST_REWARD_ENTRY);
	localize_strings();
}

void ProductPack::refresh()
{
	ProductCurrencyPremium::refresh();
	m_is_available_on_disk = RewardManager::is_available_on_disk(m_reward_definitions);
}

void ProductPack::localize_strings()
{
	ProductCurrencyPremium::localize_strings();
	m_display_relative_value =
	    Texts::format("PHRASE_RELATIVE_VALUE", {StringHelper::to_string(double(m_relative_value))});
	if (m_habitat_type != game::HabitatType::Invalid)
		set_Description(Texts::format("PHRASE_CELEBRATING_YOUR_PROGRESS_TO_HABITAT_X",
		                              {StringCache::DISPLAY_NAMES_HABITAT_TYPE[m_habitat_type]}));
	else if (!m_localization_key_description.empty())
		set_Description(Texts::get(m_localization_key_description));
}

std::string ProductPack::SpriteName() const
{
	std::string name = ProductCurrencyPremium::SpriteName();
	if (!Offer()) return name;
	for (const ProductCurrencyPremium* const gems : ProductManager::get<ProductCurrencyPremium>())
		if (gems->IsVanilla() && gems->PriceTier() == PriceTier()) name = gems->SpriteName();
	return name;
}

Ptr<RewardDefinition> ProductPack::get_reward_definition(int32_t index) const
{
	return index >= 0 && index < NumRewards() ? m_reward_definitions[size_t(index)] : nullptr;
}

Ptr<RewardBundle> ProductPack::get_reward_bundle(int32_t index) const
{
	return index >= 0 && index < std::ssize(m_rewards) ? m_rewards[size_t(index)] : nullptr;
}

// ---- Availability

bool ProductPack::IsAvailable() const
{
	if (m_reward_definitions.empty() || Main::Session() < SessionRequirement()) return false;
	if (NumPurchases() >= NumPurchasesMax() || is_last_purchase_pending()) return false;
	if (!m_is_available_on_disk) return false;
	if (AnimalManager::NumAnimals() < AnimalRequirement()) return false;
	if (m_habitat_type != game::HabitatType::Invalid && !HabitatManager::is_acquired(m_habitat_type))
		return false;
	const auto can_use_it = [this](const auto& definition) { return can_use(definition, m_balloon_goal); };
	return RewardManager::is_available(m_reward_definitions) &&
	       std::ranges::all_of(m_reward_definitions, can_use_it) && is_valid() &&
	       ProductCurrencyPremium::IsAvailable();
}

// A second payment could not be granted once the first is.
bool ProductPack::is_last_purchase_pending() const
{
	return NumPurchasesMax() != UNLIMITED &&
	       std::ranges::count(hadrix::IAPManager::Receipts(), OfferID(), &hadrix::IAPReceipt::sku) > 0;
}

bool ProductPack::is_valid() const
{
	switch (m_product_type) {
		using enum game::ProductTypeIAP;
	case PackCurrencySoft: return ProductManager::is_not_enough_currency_viewed(game::CurrencyType::Soft);
	case PackFestival: return FestivalManager::FeatureState() == FeatureState::Active;
	case PackFirstMonth: return Main::SecondsSinceInstall() >= 30 * TimeHelper::SECONDS_IN_DAYS_01;
	case PackFirstWeek: return Main::SecondsSinceInstall() >= TimeHelper::SECONDS_IN_DAYS_07;
	case PackQuest: return QuestManager::is_active(Difficulty::Extreme);
	case PackWeekend: return Main::Date().day_of_week() == SATURDAY || Main::Date().day_of_week() == SUNDAY;
	default: return true;
	}
}

// Returns the seconds until the occasion of the pack's type is over, or infinity if it has no end.
double ProductPack::get_seconds_valid() const
{
	switch (m_product_type) {
		using enum game::ProductTypeIAP;
	case PackFestival: return FestivalManager::SecondsCountdown();
	case PackWeekend: {
		const engine::Date now = Main::Date();
		const int days = now.day_of_week() == SATURDAY ? 2 : 1;
		return (now.midnight().add_days(days) - now).total_seconds();
	}
	default: return std::numeric_limits<double>::infinity();
	}
}

int32_t ProductPack::AnimalRequirement() const { return has_run_short() ? 0 : m_animal_requirement; }
int32_t ProductPack::SessionRequirement() const { return has_run_short() ? 0 : m_session_requirement; }

int32_t ProductPack::PlayerLevelRequirement() const
{
	if (m_product_type == game::ProductTypeIAP::PackTokenGacha)
		return AnimalGachaManager::PlayerLevelRequirement();
	if (m_product_type == game::ProductTypeIAP::PackFestival)
		return FestivalManager::PlayerLevelRequirement();
	const int32_t shared = has_run_short() ? 0 : ABVariables::SHOP_PACKS_PLAYER_LEVEL_REQUIREMENT.Value();
	return std::max(shared, m_player_level_requirement);
}

int32_t ProductPack::NumPurchasesMax() const
{
	const Kind* const kind = find_kind(m_product_type);
	return kind ? kind->num_purchases_max : UNLIMITED;
}

bool ProductPack::IsActive() const { return ProductManager::is_active(this); }
double ProductPack::SecondsRemaining() const
{
	if (!IsActive() || !is_valid()) return 0;
	return std::min(ProductManager::PackSecondsRemaining(), get_seconds_valid());
}

std::string ProductPack::get_unavailable_text_flyoff() const
{
	if (PlayerManager::Level() < PlayerLevelRequirement()) return get_unavailable_text();
	const bool is_bought = NumPurchases() >= NumPurchasesMax() || is_last_purchase_pending();
	return is_bought ? get_sold_out_text() : Texts::get("PHRASE_OFFER_ENDED");
}

// ---- Buying

// Between the payment and the receipt, the festival may have ended or the player may have reached the goal.
Ptr<RewardDefinition> ProductPack::get_payable(const Ptr<RewardDefinition>& definition) const
{
	const auto* const currency = dynamic_cast<const RewardDefinitionCurrency*>(definition.get());
	if (!currency || currency->CurrencyType() != CurrencyType::Festival ||
	    can_use_balloons(1, m_balloon_goal))
		return definition;
	return std::make_shared<RewardDefinitionCurrency>(CurrencyType::Treat, m_treats_without_festival);
}

// The text may have lost its rewards between the payment and the receipt. The gems are owed all the same.
void ProductPack::on_purchase_successful()
{
	m_rewards.clear();
	for (const Ptr<RewardDefinition>& definition : m_reward_definitions)
		m_rewards.push_back(
		    RewardManager::create_rewards(get_payable(definition), RewardSource::ProductPack));
	QuibHelper::claim(m_rewards);
	ProductCurrencyPremium::on_purchase_successful();
}

void ProductPack::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                               const Arguments& arguments)
{
	on_product_pack_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
