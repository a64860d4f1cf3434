// The collection: the player's animals, then every species of the game, with search and sort.
#pragma once

#include "game/enums/animal_sort_type.h"
#include "game/enums/festival_type.h"
#include "game/save/saved.h"
#include "game/ui/lists/screen_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UIInput;
}

namespace game {

class Animal;
class AnimalDefinition;
class WidgetAnimalSelect;
class WidgetButtonAnimalSortType;

class ScreenAnimalInventory : public ScreenScrollable {
	COMPONENT(ScreenAnimalInventory, ScreenScrollable)
	FIELDS(m_display_search, m_display_button_header, m_display_sort_type, m_label_animal_count,
	       m_label_sort_type, m_input_search, m_offset, m_offset_y_default, m_offset_y_hidden,
	       m_threshold_hidden, m_display_sort_ascending, m_display_sort_descending)
	ACTIONS(on_search_click, on_search_clear_click, on_search_value_change, on_sort_type_show_click,
	        on_sort_type_dismiss_click)

	static constexpr size_t NUM_COLUMNS = 4;
	static constexpr const char* SAVE_KEY_SORT_TYPE = "ScreenAnimalInventory::SortType";
	static constexpr const char* SAVE_KEY_IS_SORT_ASCENDING = "ScreenAnimalInventory::SortAscending";

	// Raised two seconds after the last change of a search text that is long enough to filter.
	static inline engine::Event<const std::string&> on_screen_animal_inventory_search_event;
	static inline engine::Event<game::AnimalSortType> on_screen_animal_inventory_sort_event;
	static inline engine::Event<bool /*is_enabled*/> on_screen_animal_inventory_toggle_search_event;

	void refresh() override;
	void refresh_header();

	// ---- Search
	static bool IsSearchMode() { return s_is_search_mode; }
	void toggle_search(bool is_enabled);
	bool is_search_match(const Animal& animal) const;
	bool is_search_match(const AnimalDefinition& definition) const;
	void on_search_click() { toggle_search(true); }
	void on_search_clear_click();
	void on_search_value_change() { rebuild(); }

	// ---- Sorting. Choosing the type in force flips IsSortAscending; false reverses the order of any type.
	game::AnimalSortType AnimalSortType();
	void set_AnimalSortType(game::AnimalSortType sort_type);
	static bool IsSortAscending() { return s_is_sort_ascending; }
	static void set_IsSortAscending(bool is_ascending) { s_is_sort_ascending = is_ascending; }
	void set_sort_type(game::AnimalSortType sort_type); // Invalid only closes the chooser.
	void on_sort_type_show_click();
	void on_sort_type_dismiss_click();
	void on_sort_click(WidgetButtonAnimalSortType* button);

protected:
	Entries build_data() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;
	void on_popup_dismiss_listener(PopupBase* popup) override;

private:
	void rebuild();
	void apply_search();
	void apply_sort();
	bool is_search_match(const std::string& name_lower, const AnimalDefinition& species,
	                     bool is_tournament) const;
	std::string SearchText() const;
	void refresh_count_label();
	void refresh_sort_label();
	void wait_to_send_search_event();
	void on_wait_to_send_search_event();
	void on_animal_acquired_listener();
	void on_widget_animal_select_click_listener(WidgetAnimalSelect* card);

	static inline bool s_is_search_mode = false;
	static inline Saved<game::AnimalSortType> s_sort_type{SAVE_KEY_SORT_TYPE, game::AnimalSortType::Rarity};
	static inline Saved<bool> s_is_sort_ascending{SAVE_KEY_IS_SORT_ASCENDING, true};

	// ---- Authored
	engine::Ref<engine::SceneObject> m_display_search;
	engine::Ref<engine::SceneObject> m_display_button_header;
	engine::Ref<engine::SceneObject> m_display_sort_type;
	engine::Ref<engine::SceneObject> m_display_sort_ascending;
	engine::Ref<engine::SceneObject> m_display_sort_descending;
	Label m_label_animal_count;
	Label m_label_sort_type;
	engine::Ref<engine::UIInput> m_input_search;
	engine::Ref<engine::SceneObject> m_offset; // Holds the list; moves up while the header is hidden.
	int32_t m_offset_y_default = 0;
	int32_t m_offset_y_hidden = 0;
	int32_t m_threshold_hidden = 0; // The header appears once this many animals were acquired.

	game::AnimalSortType m_animal_sort_type = game::AnimalSortType::Invalid; // Invalid until it is loaded.

	// ---- The last build of the list
	std::vector<Ptr<Animal>> m_animals;
	std::vector<Ptr<AnimalDefinition>> m_definitions;
	std::vector<std::string> m_search_terms;
	FestivalType m_search_festival_type = FestivalType::Invalid;
	bool m_search_is_tournament = false;
	engine::RoutineSlot m_wait_to_send_search_event;
};

} // namespace game
