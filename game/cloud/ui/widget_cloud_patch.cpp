#include "game/cloud/ui/widget_cloud_patch.h"

#include "engine/system/languages.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/popup_list.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_definition.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_type.h"
#include "game/events/festival/festival_manager.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/rules/currency_rules.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>
#include <sstream>

namespace game {

using Input = engine::Ref<engine::UIInput>;

const std::map<CurrencyType, double> WidgetCloudPatch::CURRENCY_LIMITS{
    {game::CurrencyType::Premium, 14000},
    {game::CurrencyType::Soft, 1e200},
    {game::CurrencyType::TokenGachaBronze, 10},
    {game::CurrencyType::TokenGachaSilver, 10},
    {game::CurrencyType::TokenGachaGold, 10},
    {game::CurrencyType::TokenFortuneWheel, 10},
    {game::CurrencyType::TokenProductCurrencySoft, 10},
    {game::CurrencyType::TokenProfitBoost, 10},
    {game::CurrencyType::TokenQuestRefresh, 10},
    {game::CurrencyType::TokenQuestSkip, 10},
    {game::CurrencyType::VIPTime, 504},
};

static std::string text_of(const Input& input) { return input ? input->text() : std::string(); }

static void clear(const Input& input)
{
	if (input) input->set_text("");
}

// ---- What the inputs say

std::string WidgetCloudPatch::selection() const
{
	return m_popup_list ? m_popup_list->value() : std::string();
}

bool WidgetCloudPatch::is_save_data_of(std::string_view type) const
{
	return m_widget_type == WidgetType::SaveData && selection() == type;
}

AnimalType WidgetCloudPatch::AnimalType() const
{
	constexpr auto INVALID = game::AnimalType::Invalid;
	return m_widget_type == WidgetType::Animal ? engine::parse_enum(selection(), INVALID) : INVALID;
}

int32_t WidgetCloudPatch::CandyLevel() const
{
	return m_widget_type == WidgetType::Candy ? engine::parse_int(text_of(m_input_level)).value_or(0) : 0;
}

CurrencyType WidgetCloudPatch::CurrencyType() const
{
	constexpr auto INVALID = game::CurrencyType::Invalid;
	return m_widget_type == WidgetType::Currency ? engine::parse_enum(selection(), INVALID) : INVALID;
}

EggType WidgetCloudPatch::EggType() const
{
	constexpr auto INVALID = game::EggType::Invalid;
	return m_widget_type == WidgetType::Egg ? engine::parse_enum(selection(), INVALID) : INVALID;
}

std::string WidgetCloudPatch::SaveKey() const
{
	return m_widget_type == WidgetType::SaveData ? text_of(m_input_save_key) : std::string();
}

bool WidgetCloudPatch::IsSaveKeyInt() const
{
	return m_widget_type == WidgetType::Animal || m_widget_type == WidgetType::Candy ||
	       m_widget_type == WidgetType::Egg || is_save_data_of("int");
}

int32_t WidgetCloudPatch::SaveValueInt() const
{
	return IsSaveKeyInt() ? engine::parse_int(text_of(m_input_value)).value_or(0) : 0;
}

float WidgetCloudPatch::SaveValueFloat() const
{
	return IsSaveKeyFloat() ? engine::parse_float(text_of(m_input_value)).value_or(0) : 0;
}

// An amount with a comma counts as unreadable, because the comma may separate thousands or decimals.
double WidgetCloudPatch::SaveValueDouble() const
{
	const std::string value = text_of(m_input_value);
	return value.find(',') == value.npos ? engine::parse_double(value).value_or(0) : 0;
}

std::string WidgetCloudPatch::SaveValueString() const
{
	return IsSaveKeyString() ? text_of(m_input_value) : std::string();
}

bool WidgetCloudPatch::IsAnimal() const
{
	return AnimalType() != game::AnimalType::Invalid && SaveValueInt() > 0;
}

bool WidgetCloudPatch::IsCurrency() const
{
	return CurrencyType() != game::CurrencyType::Invalid && SaveValueDouble() > 0;
}

bool WidgetCloudPatch::IsEgg() const { return EggType() != game::EggType::Invalid && SaveValueInt() > 0; }

bool WidgetCloudPatch::IsSaveData() const
{
	const std::string value = text_of(m_input_value);
	if (SaveKey().empty() || value.empty()) return false;
	// A number with a typing slip must not overwrite the player's value: "1.5 mil" reads as 0, and "1,5" as
	// 15, because commas may separate thousands.
	if (!IsSaveKeyString() && value.find(',') != value.npos) return false;
	if (IsSaveKeyInt()) return engine::parse_int(value).has_value();
	if (IsSaveKeyFloat()) return engine::parse_float(value).has_value();
	if (IsSaveKeyDouble()) return engine::parse_double(value).has_value();
	return IsSaveKeyString();
}

// ---- The list

template<class E> static std::vector<std::string> names_of()
{
	std::vector<std::string> names;
	for (const auto& member : engine::members_of<E>()) names.push_back(member.name);
	return names;
}

static bool is_grantable(CurrencyType type)
{
	if (type == CurrencyType::Invalid || type == CurrencyType::Global) return false;
	if (!CurrencyManager::is_valid(type)) return false;
	if (type == CurrencyType::Festival) return FestivalManager::IsActive();
	return type == CurrencyType::Premium || !EnumHelper::is_currency_premium(type);
}

static std::vector<std::string> grantable_currency_names()
{
	std::vector<std::string> names;
	for (const auto& member : engine::members_of<CurrencyType>())
		if (is_grantable(CurrencyType(member.value))) names.push_back(member.name);
	return names;
}

void WidgetCloudPatch::populate()
{
	if (m_input_search) m_input_search->set_default_text(DEFAULT_INPUT_SEARCH);
	if (m_input_value) m_input_value->set_default_text(DEFAULT_INPUT_VALUE);
	if (m_input_save_key) m_input_save_key->set_default_text(DEFAULT_SAVE_KEY);
	if (m_widget_type == WidgetType::Animal) populate_list(names_of<game::AnimalType>());
	if (m_widget_type == WidgetType::Currency) populate_list(grantable_currency_names());
	if (m_widget_type == WidgetType::Egg) populate_list(names_of<game::EggType>());
	set_display_name();
}

void WidgetCloudPatch::populate_list(std::vector<std::string> names)
{
	if (!m_popup_list) return;
	std::vector<std::string> items;
	std::string candidate = DEFAULT_LIST_VALUE;
	const std::string search = text_of(m_input_search);
	if (engine::count_characters(search) > 2 && search != DEFAULT_INPUT_SEARCH) {
		std::istringstream words(engine::to_lower(search));
		m_search_terms.assign(std::istream_iterator<std::string>(words), {});
		std::erase_if(names, [this](const std::string& name) { return !is_search_match(name); });
		if (!names.empty()) candidate = names.front();
	} else {
		items.push_back(DEFAULT_LIST_VALUE);
	}
	std::ranges::sort(names);
	if (names.empty()) names.push_back(DEFAULT_LIST_VALUE);
	items.insert(items.end(), names.begin(), names.end());
	m_popup_list->items() = std::move(items);
	select(candidate);
}

bool WidgetCloudPatch::is_search_match(const std::string& name) const
{
	const std::string lower = engine::to_lower(name);
	return std::ranges::all_of(m_search_terms,
	                           [&](const std::string& term) { return lower.find(term) != lower.npos; });
}

void WidgetCloudPatch::select(const std::string& item)
{
	if (m_popup_list) m_popup_list->set_value(item);
	UIHelper::set_value(m_label_list_type, item);
}

void WidgetCloudPatch::set_searching(bool is_searching)
{
	m_is_searching = is_searching;
	UIHelper::set_displayed(m_input_search, is_searching);
	UIHelper::set_displayed(m_input_value, !is_searching);
}

void WidgetCloudPatch::on_popup_list_changed()
{
	UIHelper::set_value(m_label_list_type, selection());
	set_display_name();
}

void WidgetCloudPatch::on_popup_list_currency_type_changed()
{
	using Validation = engine::UIInput::Validation;
	const bool needs_exponents = CurrencyType() == game::CurrencyType::Soft;
	if (m_input_value)
		m_input_value->set_validation(needs_exponents ? Validation::None : Validation::NumberPad);
	on_popup_list_changed();
}

// ---- The preview

void WidgetCloudPatch::set_display_name()
{
	switch (m_widget_type) {
	case WidgetType::Animal: return UIHelper::set_value(m_label_display_name, preview_animal());
	case WidgetType::Candy: return UIHelper::set_value(m_label_display_name, preview_candy());
	case WidgetType::Currency: return UIHelper::set_value(m_label_display_name, preview_currency());
	case WidgetType::Egg: return UIHelper::set_value(m_label_display_name, preview_egg());
	default: return;
	}
}

std::string WidgetCloudPatch::preview_animal()
{
	const Ptr<AnimalDefinition> definition = AnimalManager::get_definition(AnimalType());
	if (m_widget_animal_info) {
		m_widget_animal_info->populate(definition);
		if (definition) {
			m_widget_animal_info->toggle_hidden(false);
			m_widget_animal_info->load_resources();
		}
	}
	if (!definition) return DEFAULT_LIST_VALUE;
	return engine::format("{0} [Level: {1}]", definition->DisplayName(), SaveValueInt());
}

std::string WidgetCloudPatch::preview_candy()
{
	const Ptr<CandyDefinition> definition = CandyManager::get_definition(CandyLevel());
	if (m_widget_candy_info) m_widget_candy_info->populate(definition, /*amount=*/1);
	if (!definition) return DEFAULT_LIST_VALUE;
	return engine::format("LvL {0} Candy [Amount: {1}]", CandyLevel(), SaveValueInt());
}

// Writes a whole number so that parsing the text gives exactly that number.
static std::string exact_text(double amount)
{
	if (amount < 1e15) return engine::number_text(amount);
	char text[32];
	return std::string(text, std::to_chars(std::begin(text), std::end(text), amount).ptr);
}

std::string WidgetCloudPatch::preview_currency()
{
	const game::CurrencyType type = CurrencyType();
	if (type == game::CurrencyType::Invalid) {
		if (m_widget_currency_delta) m_widget_currency_delta->populate(std::nullopt);
		return DEFAULT_LIST_VALUE;
	}
	const double limit = CURRENCY_LIMITS.contains(type) ? CURRENCY_LIMITS.at(type) : CURRENCY_LIMIT_DEFAULT;
	const double amount = SaveValueDouble() > 0 ? std::ceil(std::min(SaveValueDouble(), limit)) : 0;
	// An unfinished number such as "1e" reads as 0, so the text is left alone while it is being typed.
	if (m_input_value && !m_input_value->is_selected()) m_input_value->set_text(exact_text(amount));
	if (m_widget_currency_delta)
		m_widget_currency_delta->populate(CurrencyDelta(type, amount, CurrencySource::CloudPatch));
	return engine::format("{0} [Amount: {1}]", StringCache::DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[type], amount);
}

std::string WidgetCloudPatch::preview_egg()
{
	const Ptr<EggDefinition> definition = EggManager::get_definition(EggType(), AnimalCategory::Invalid);
	if (m_widget_egg_info) m_widget_egg_info->populate(definition);
	if (!definition) return DEFAULT_LIST_VALUE;
	return engine::format("{0} [Amount: {1}]", definition->DisplayName(), SaveValueInt());
}

// ---- Resetting and validating

void WidgetCloudPatch::reset()
{
	set_searching(false);
	for (const Input& input : {m_input_save_key, m_input_search, m_input_value}) clear(input);
	select(DEFAULT_LIST_VALUE);
	populate(); // drops the list's filter and the old preview
}

void WidgetCloudPatch::validate()
{
	const Input inputs[] = {m_input_level, m_input_save_key, m_input_value};
	for (const Input& input : inputs) {
		if (input) input->set_selected(false);
		if (text_of(input).starts_with('<')) clear(input);
	}
	if (!IsAnimal() && !IsCandy() && !IsCurrency() && !IsEgg() && !IsSaveData())
		for (const Input& input : inputs) clear(input);
	if (text_of(m_input_value).empty()) select(DEFAULT_LIST_VALUE);
	set_display_name();
}

} // namespace game
