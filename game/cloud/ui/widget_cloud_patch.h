// One row of the support tool's form: a grant or a raw save value.
#pragma once

#include "engine/values/enum.h"
#include "game/ui/base/widget_base.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class UIInput;
class UIPopupList;
} // namespace engine

namespace game {

class WidgetAnimalInfo;
class WidgetCandyInfo;
class WidgetCurrencyDelta;
class WidgetEggInfo;
enum class AnimalType : int32_t;
enum class CurrencyType : int32_t;
enum class EggType : int32_t;

// A row's template has only the parts that its type needs. A missing or unreadable input reads as "" or 0.
class WidgetCloudPatch : public WidgetBase {
	COMPONENT(WidgetCloudPatch, WidgetBase)
	FIELDS(m_widget_type, m_widget_animal_info, m_widget_candy_info, m_widget_currency_delta,
	       m_widget_egg_info, m_popup_list, m_input_level, m_input_value, m_input_save_key, m_input_search,
	       m_label_display_name, m_label_list_type)
	ACTIONS(on_click, on_search_click, on_input_search_changed, on_input_value_changed, on_popup_list_changed,
	        on_popup_list_currency_type_changed)

	CLASS_ENUM(WidgetType, Invalid = -1, Animal = 155, Candy = 333, Currency = 355, Egg = 555,
	           SaveData = 1955)

	static constexpr double CURRENCY_LIMIT_DEFAULT = 100000;
	static constexpr const char* DEFAULT_INPUT_SEARCH = "<search>";
	static constexpr const char* DEFAULT_INPUT_VALUE = "<value>";
	static constexpr const char* DEFAULT_LIST_VALUE = "Invalid";
	static constexpr const char* DEFAULT_SAVE_KEY = "<save_key>";
	static const std::map<game::CurrencyType, double> CURRENCY_LIMITS; // other types have the default limit

	void populate(); // fills the list and the preview
	void reset();
	void validate(); // empties a row that is incomplete
	void set_display_name();
	void populate_list(std::vector<std::string> names);
	bool is_search_match(const std::string& name) const;

	// ---- What the inputs say. A value that belongs to another type of row is Invalid, 0 or empty.
	game::AnimalType AnimalType() const;
	int32_t CandyLevel() const;
	game::CurrencyType CurrencyType() const;
	game::EggType EggType() const;
	std::string SaveKey() const;
	bool IsSaveKeyInt() const;
	bool IsSaveKeyFloat() const { return is_save_data_of("float"); }
	bool IsSaveKeyDouble() const
	{
		return m_widget_type == WidgetType::Currency || is_save_data_of("double");
	}
	bool IsSaveKeyString() const { return is_save_data_of("string"); }
	int32_t SaveValueInt() const;
	float SaveValueFloat() const;
	double SaveValueDouble() const;
	std::string SaveValueString() const;

	// ---- Whether the row is a complete entry of that kind
	bool IsAnimal() const;
	bool IsCandy() const { return CandyLevel() >= 1 && SaveValueInt() > 0; }
	bool IsCurrency() const;
	bool IsEgg() const;
	bool IsSaveData() const;

	void on_click() {}
	void on_search_click() { set_searching(!m_is_searching); }
	void on_input_search_changed() { populate(); }
	void on_input_value_changed() { set_display_name(); }
	void on_popup_list_changed();
	void on_popup_list_currency_type_changed();

private:
	std::string selection() const;
	void select(const std::string& item);
	bool is_save_data_of(std::string_view type) const;
	void set_searching(bool is_searching);

	// These update the row's preview and return its display name.
	std::string preview_animal();
	std::string preview_candy();
	std::string preview_currency();
	std::string preview_egg();

	WidgetType m_widget_type = WidgetType::Invalid;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	engine::Ref<WidgetCurrencyDelta> m_widget_currency_delta;
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
	engine::Ref<engine::UIPopupList> m_popup_list;
	engine::Ref<engine::UIInput> m_input_level;
	engine::Ref<engine::UIInput> m_input_value;
	engine::Ref<engine::UIInput> m_input_save_key;
	engine::Ref<engine::UIInput> m_input_search;
	Label m_label_display_name;
	Label m_label_list_type;

	bool m_is_searching = false;
	std::vector<std::string> m_search_terms; // lower case
};

} // namespace game
