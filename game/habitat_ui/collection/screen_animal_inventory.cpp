#include "game/habitat_ui/collection/screen_animal_inventory.h"

#include "engine/system/languages.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/utf8.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/base/scene_helpers.h"
#include "game/economy/statistics/statistics.h"
#include "game/habitat_ui/collection/widget_animal_row.h"
#include "game/habitat_ui/collection/widget_animal_select.h"
#include "game/habitat_ui/collection/widget_button_animal_sort_type.h"
#include "game/text/string_cache.h"
#include "game/text/text_search.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <algorithm>
#include <ranges>

namespace game {

static constexpr size_t SEARCH_LENGTH_MIN = 3;        // characters
static constexpr float SEARCH_EVENT_DELAY = 2;        // seconds
static constexpr float ACQUIRED_REFRESH_DELAY = 0.1f; // seconds

// ---- Showing

void ScreenAnimalInventory::on_show_start()
{
	ScreenScrollable::on_show_start();
	if (AnimalSortType() == game::AnimalSortType::Invalid) set_AnimalSortType(game::AnimalSortType::Rarity);
	refresh_count_label();
	refresh_sort_label();
	UIHelper::set_displayed(m_display_button_header, true);
	UIHelper::set_displayed(m_display_search, false);
	UIHelper::set_displayed(m_display_sort_type, false);
}

void ScreenAnimalInventory::on_dismiss_start()
{
	ScreenScrollable::on_dismiss_start();
	s_is_search_mode = false;
	m_animals.clear();
	if (SearchText().empty()) return;
	m_input_search->set_text({});
	set_dirty(); // The rows are still filtered.
}

void ScreenAnimalInventory::refresh()
{
	ScreenScrollable::refresh();
	refresh_header();
	refresh_count_label();
}

void ScreenAnimalInventory::refresh_count_label()
{
	UIHelper::set_progress(m_label_animal_count, AnimalManager::NumAnimals(),
	                       AnimalManager::NumDefinitions());
}

void ScreenAnimalInventory::refresh_header()
{
	const bool is_header_shown =
	    !s_is_search_mode && Statistics::get_num_animals_acquired() >= m_threshold_hidden;
	const int32_t y = s_is_search_mode || is_header_shown ? m_offset_y_default : m_offset_y_hidden;
	UIHelper::set_displayed(m_display_button_header, is_header_shown);
	QuibHelper::set_y(m_offset, float(y), /*is_local=*/true);
	UIHelper::set_displayed(m_display_search, s_is_search_mode);
}

void ScreenAnimalInventory::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen<&ScreenAnimalInventory::on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&ScreenAnimalInventory::on_widget_animal_select_click_listener>(
	    WidgetAnimalSelect::on_widget_animal_select_click_event);
}

void ScreenAnimalInventory::on_animal_acquired_listener()
{
	set_dirty();
	wait_to_refresh(ACQUIRED_REFRESH_DELAY);
}

void ScreenAnimalInventory::on_widget_animal_select_click_listener(WidgetAnimalSelect* card)
{
	if (card && card->Animal()) card->refresh();
}

void ScreenAnimalInventory::on_popup_dismiss_listener(PopupBase* popup)
{
	ScreenScrollable::on_popup_dismiss_listener(popup);
	if (dynamic_cast<PopupAssetBundle*>(popup)) refresh();
}

// ---- The list

void ScreenAnimalInventory::rebuild()
{
	if (m_scroll_view_layout) m_scroll_view_layout->rebuild(build_data());
}

ScreenAnimalInventory::Entries ScreenAnimalInventory::build_data()
{
	IsDataDirty = false;
	m_animals = AnimalManager::get_animals();
	m_definitions = AnimalManager::get_definitions();
	std::erase(m_animals, nullptr);
	std::erase(m_definitions, nullptr);
	apply_search();
	apply_sort();

	Entries rows;
	const auto add_row = [&](size_t num_slots, bool is_definitions) {
		auto row =
		    std::make_shared<WidgetAnimalRow::WidgetData>(int32_t(rows.size()), num_slots, is_definitions);
		rows.push_back(row);
		return row;
	};
	const auto fill = [](auto& slots, const auto& items, size_t first) {
		for (size_t i = 0; i < slots.size() && first + i < items.size(); ++i) slots[i] = items[first + i];
	};
	for (size_t first = 0; first < m_animals.size(); first += NUM_COLUMNS)
		fill(add_row(NUM_COLUMNS, /*is_definitions=*/false)->Animals, m_animals, first);
	add_row(0, /*is_definitions=*/false)->IsSearchEmpty = m_animals.empty() && m_definitions.empty();
	for (size_t first = 0; first < m_definitions.size(); first += NUM_COLUMNS)
		fill(add_row(NUM_COLUMNS, /*is_definitions=*/true)->Definitions, m_definitions, first);
	return rows;
}

// ---- Search

std::string ScreenAnimalInventory::SearchText() const { return m_input_search ? m_input_search->text() : ""; }

void ScreenAnimalInventory::toggle_search(bool is_enabled)
{
	if (s_is_search_mode == is_enabled) return;
	s_is_search_mode = is_enabled;
	refresh_header();
	if (m_input_search) m_input_search->set_selected(is_enabled);
	on_screen_animal_inventory_toggle_search_event(is_enabled);
}

void ScreenAnimalInventory::on_search_clear_click()
{
	if (SearchText().empty()) return toggle_search(false);
	m_input_search->set_text({});
	on_search_value_change();
}

void ScreenAnimalInventory::apply_search()
{
	m_search_festival_type = FestivalType::Invalid;
	m_search_is_tournament = false;
	m_search_terms.clear();
	if (engine::count_characters(SearchText()) < SEARCH_LENGTH_MIN) return;

	const std::string text = engine::to_lower(SearchText());
	for (const auto term : std::views::split(text, ' '))
		m_search_terms.emplace_back(term.begin(), term.end());
	m_search_is_tournament =
	    StringHelper::contains_all(StringCache::DISPLAY_NAME_TOURNAMENT_LOWER, m_search_terms);
	for (const auto& [festival_type, name] : StringCache::DISPLAY_NAMES_FESTIVAL_TYPE_LOWER) {
		if (festival_type == FestivalType::Invalid || !StringHelper::contains_all(name, m_search_terms))
			continue;
		m_search_festival_type = festival_type;
		break;
	}
	const auto is_left_out = [this](const auto& item) { return !is_search_match(*item); };
	std::erase_if(m_animals, is_left_out);
	std::erase_if(m_definitions, is_left_out);
	wait_to_send_search_event();
}

bool ScreenAnimalInventory::is_search_match(const Animal& animal) const
{
	return animal.Definition() &&
	       is_search_match(animal.DisplayNameLower(), *animal.Definition(), animal.IsTournament());
}

bool ScreenAnimalInventory::is_search_match(const AnimalDefinition& definition) const
{
	return is_search_match(definition.DisplayNameLower(), definition, definition.IsTournament());
}

bool ScreenAnimalInventory::is_search_match(const std::string& name_lower, const AnimalDefinition& species,
                                            bool is_tournament) const
{
	const auto matches = [this](const std::string& text) {
		return StringHelper::contains_all(text, m_search_terms);
	};
	return matches(name_lower) ||
	       matches(StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY_LOWER[species.AnimalCategory()]) ||
	       matches(StringCache::DISPLAY_NAMES_ANIMAL_TYPE_LOWER[species.AnimalType()]) ||
	       (m_search_festival_type != FestivalType::Invalid &&
	        m_search_festival_type == species.FestivalType()) ||
	       (m_search_is_tournament && is_tournament);
}

void ScreenAnimalInventory::wait_to_send_search_event()
{
	wait_to_call([this] { on_wait_to_send_search_event(); }, m_wait_to_send_search_event, SEARCH_EVENT_DELAY);
}

void ScreenAnimalInventory::on_wait_to_send_search_event()
{
	const std::string text = SearchText();
	on_screen_animal_inventory_search_event(std::string(engine::trimmed(text)));
}

// ---- Sorting

AnimalSortType ScreenAnimalInventory::AnimalSortType()
{
	if (m_animal_sort_type == game::AnimalSortType::Invalid && engine::is_declared(s_sort_type.get()))
		m_animal_sort_type = s_sort_type;
	return m_animal_sort_type;
}

void ScreenAnimalInventory::set_AnimalSortType(game::AnimalSortType sort_type)
{
	m_animal_sort_type = sort_type;
	s_sort_type = sort_type;
}

void ScreenAnimalInventory::on_sort_type_show_click() { UIHelper::set_displayed(m_display_sort_type, true); }
void ScreenAnimalInventory::on_sort_type_dismiss_click()
{
	UIHelper::set_displayed(m_display_sort_type, false);
}

void ScreenAnimalInventory::on_sort_click(WidgetButtonAnimalSortType* button)
{
	if (button) set_sort_type(button->AnimalSortType());
}

void ScreenAnimalInventory::set_sort_type(game::AnimalSortType sort_type)
{
	on_sort_type_dismiss_click();
	if (sort_type == game::AnimalSortType::Invalid) return;
	if (sort_type == AnimalSortType())
		set_IsSortAscending(!IsSortAscending());
	else
		set_AnimalSortType(sort_type);
	refresh_sort_label();
	rebuild();
	on_screen_animal_inventory_sort_event(sort_type);
}

void ScreenAnimalInventory::refresh_sort_label()
{
	UIHelper::set_value(m_label_sort_type, StringCache::DISPLAY_NAMES_ANIMAL_SORT_TYPE[AnimalSortType()]);
	UIHelper::set_displayed(m_display_sort_ascending, IsSortAscending());
	UIHelper::set_displayed(m_display_sort_descending, !IsSortAscending());
}

// Applies the orders that animals and species have in common; any other sort type leaves the list unchanged.
template<class T> static void sort_by_common_key(std::vector<Ptr<T>>& list, AnimalSortType sort_type)
{
	const auto sort_by_text = [&](auto get_text) {
		std::ranges::stable_sort(list, [&](const Ptr<T>& a, const Ptr<T>& b) {
			return engine::compare_names(get_text(*a), get_text(*b)) < 0;
		});
	};
	switch (sort_type) {
	case AnimalSortType::AnimalCategory:
		return sort_by_text(
		    [](const T& item) { return StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY[item.AnimalCategory()]; });
	case AnimalSortType::AnimalType:
		return sort_by_text(
		    [](const T& item) { return StringCache::DISPLAY_NAMES_ANIMAL_TYPE[item.AnimalType()]; });
	case AnimalSortType::DisplayName: return sort_by_text([](const T& item) { return item.DisplayName(); });
	case AnimalSortType::Rarity: std::ranges::stable_sort(list, std::greater(), &T::Rarity); return;
	default: return;
	}
}

void ScreenAnimalInventory::apply_sort()
{
	const auto sort_descending = [this](auto key) {
		std::ranges::stable_sort(m_animals, std::greater(), key);
	};
	switch (AnimalSortType()) {
	case game::AnimalSortType::Birthday: sort_descending(&Animal::Birthday); break;
	case game::AnimalSortType::IsFavorite: sort_descending(&Animal::IsFavorite); break;
	case game::AnimalSortType::Profit: sort_descending(&Animal::ProfitPerSecondNoTimedBonus); break;
	default:
		sort_by_common_key(m_animals, AnimalSortType());
		sort_by_common_key(m_definitions, AnimalSortType());
		if (!IsSortAscending()) std::ranges::reverse(m_definitions);
	}
	if (!IsSortAscending()) std::ranges::reverse(m_animals);
}

} // namespace game
