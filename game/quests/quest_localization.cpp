#include "game/quests/quest_localization.h"

#include "engine/content/texts.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/quests/quest.h"
#include "game/shop/product_manager.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace game {

using engine::Texts;
using engine::Value;
using namespace StringCache;

namespace {

Value animal_category(const Quest& quest) { return DISPLAY_NAMES_ANIMAL_CATEGORY[quest.AnimalCategory()]; }
Value animal_type(const Quest& quest) { return DISPLAY_NAMES_ANIMAL_TYPE[quest.AnimalType()]; }
Value aux_value(const Quest& quest) { return quest.AuxValue(); }
Value egg(const Quest& quest)
{
	return EggManager::get_display_name(quest.EggType(), quest.AnimalCategory());
}
Value habitat(const Quest& quest) { return DISPLAY_NAMES_HABITAT_TYPE[quest.HabitatType()]; }
Value lucky_event(const Quest& quest) { return DISPLAY_NAMES_LUCKY_EVENT_TYPE[quest.LuckyEventType()]; }
Value product(const Quest& quest) { return ProductManager::get_display_name(quest.ProductType()); }
Value rarity(const Quest& quest) { return DISPLAY_NAMES_RARITY[quest.Rarity()]; }
Value tier(const Quest& quest) { return DISPLAY_NAMES_TIER_TYPE[quest.TierType()]; }

Value currency(const Quest& quest)
{
	return StringHelper::build_name_within_text(quest.CurrencyType(), quest.Goal());
}

// In these texts {0} is the goal and {1} the attribute.
struct Wording {
	std::string_view key;
	Value (*attribute)(const Quest&);
	bool has_goal = true;
};

constexpr Wording WORDINGS[] = {
    {"DESCRIPTION_QUEST_ACQUIRE_ANIMAL_CATEGORY", animal_category},
    {"DESCRIPTION_QUEST_ACQUIRE_ANIMAL_RARITY", rarity},
    {"DESCRIPTION_QUEST_ACQUIRE_ANIMAL_TYPE", animal_type},
    {"DESCRIPTION_QUEST_ACQUIRE_CURRENCY", currency},
    {"DESCRIPTION_QUEST_ACQUIRE_REWARD_TYPE", tier},
    {"DESCRIPTION_QUEST_ANIMAL_LEVEL_RARITY", rarity},
    {"DESCRIPTION_QUEST_ANIMAL_LEVEL_TYPE", animal_type},
    {"DESCRIPTION_QUEST_EGG_ACCELERATE_TYPE", egg},
    {"DESCRIPTION_QUEST_EGG_HATCH_TYPE", egg},
    {"DESCRIPTION_QUEST_LUCKY_EVENT_BONUS_TYPE", lucky_event},
    {"DESCRIPTION_QUEST_LUCKY_EVENT_TYPE", lucky_event},
    {"DESCRIPTION_QUEST_MERGE_CANDY_LEVEL", aux_value},
    {"DESCRIPTION_QUEST_MERGE_COMBO", aux_value, /*has_goal=*/false},
    {"DESCRIPTION_QUEST_MERGE_COMBO_X_TIMES", aux_value},
    {"DESCRIPTION_QUEST_PRODUCT_CANDY_LEVEL", aux_value},
    {"DESCRIPTION_QUEST_PRODUCT_HABITAT", habitat, /*has_goal=*/false},
    {"DESCRIPTION_QUEST_PRODUCT_SHOP_TYPE", product},
    {"DESCRIPTION_QUEST_SPEND_CURRENCY", currency},
};

} // namespace

std::string QuestLocalization::get_description(const Quest* quest)
{
	if (!quest || quest->LocalizationKey().empty()) return {};
	const std::string& key = quest->LocalizationKey();
	const std::string goal = StringHelper::to_string(quest->Goal());
	const Wording* const wording = std::ranges::find(WORDINGS, key, &Wording::key);
	if (wording != std::end(WORDINGS))
		return Texts::format(key, {wording->has_goal ? goal : std::string(), wording->attribute(*quest)});

	const std::string& text = Texts::get(key);
	return text.find("{0}") == std::string::npos ? text : Texts::format(key, {goal});
}

} // namespace game
