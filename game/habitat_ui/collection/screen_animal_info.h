// The page of one owned animal: its model, its name, and its next stage of evolution.
#pragma once

#include "game/enums/perk_type.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

#include <optional>

namespace engine {
class UIInput;
class UILayoutContainer;
} // namespace engine

namespace game {

class Animal;
class RenderQueueTarget;
class WidgetAnimalInfo;
class WidgetImage;
class WidgetProductAnimalEvolve;
class WorldObjectAnimal;
struct PerkMetaData;
enum class QueuePosition : int32_t;

// Shown with an Animal and a UISource.
class ScreenAnimalInfo : public ScreenBase {
	COMPONENT(ScreenAnimalInfo, ScreenBase)
	FIELDS(m_grids, m_tables, m_widget_product_evolve, m_widget_button_name, m_widget_button_name_confirm,
	       m_display_profits_evolve, m_display_is_favorite, m_input_name, m_label_animal_type_value,
	       m_label_name_value, m_label_improved_profits_value, m_widget_animal_info,
	       m_widget_animal_info_left, m_widget_animal_info_right, m_widget_animal_info_max,
	       m_widget_image_animal_type)
	ACTIONS(on_favorite_click, on_name_click, on_name_cancel_click, on_name_confirm_click, on_name_input,
	        on_animal_evolution_click, on_currency_treat_click, on_back_click)

	static constexpr PerkType PERK_TYPES[] = {PerkType::AnimalMaturation, PerkType::AnimalProfit,
	                                          PerkType::AnimalProfitOffline};

	static inline engine::Event<bool /*is_active*/> on_toggle_name_edit_event;

	void show(const Arguments& arguments) override;
	void invoke_show(const Ptr<game::Animal>& animal, const Arguments& arguments);
	void populate();
	void refresh() override;
	void refresh_for(const Arguments& arguments) override;

	const Ptr<game::Animal>& Animal() const { return m_animal; }
	std::optional<PerkMetaData> get_perk_meta_data() const;
	void set_render_target(RenderQueueTarget* target, QueuePosition position); // for the main model

	// ---- Parts that tutorials point at; null if the template lacks them
	engine::SceneObject* TransformButtonName() const;
	engine::SceneObject* TransformButtonNameConfirm() const;
	engine::SceneObject* TransformWorldObjectAnimal() const;
	WidgetAnimalInfo* WidgetAnimalInfoRight() const;
	WidgetProductAnimalEvolve* WidgetProductEvolve() const;

	// ---- Renaming
	void toggle_name_edit(bool is_active);
	void on_name_click() { toggle_name_edit(true); }
	void on_name_cancel_click();
	void on_name_confirm_click();
	void on_name_input();

	void on_favorite_click();
	void on_animal_evolution_click();
	void on_currency_treat_click();
	void on_back_click() { navigate_backwards(); }

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	void populate_stages();
	void on_world_object_animal_click_listener(WorldObjectAnimal* model);

	List<engine::UILayoutContainer> m_grids;
	List<engine::UILayoutContainer> m_tables;
	engine::Ref<WidgetProductAnimalEvolve> m_widget_product_evolve;
	engine::Ref<WidgetButton> m_widget_button_name;
	engine::Ref<WidgetButton> m_widget_button_name_confirm;
	engine::Ref<engine::SceneObject> m_display_profits_evolve;
	engine::Ref<engine::SceneObject> m_display_is_favorite;
	engine::Ref<engine::UIInput> m_input_name;
	Label m_label_animal_type_value;
	Label m_label_name_value;
	Label m_label_improved_profits_value;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_left;  // The current stage.
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_right; // The next stage.
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_max;   // Replaces both at the last stage.
	engine::Ref<WidgetImage> m_widget_image_animal_type;

	Ptr<game::Animal> m_animal;
};

} // namespace game
