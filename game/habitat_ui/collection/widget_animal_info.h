// The animal card, used wherever the game lists or presents an animal.
#pragma once

#include "engine/values/math.h"
#include "game/habitat_ui/world/animal_resource_loader.h"
#include "game/habitat_ui/world/widget_animal.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIWidgetColor;
}

namespace game {

class Animal;
class AnimalDefinition;
class ProductAnimal;
class WidgetRarity;
enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class AnimationType : int32_t;

// Shows either an owned animal or a species, as a portrait or as a model. Every part of its template is
// optional. The tint is an ordinary colour for the portrait but a fill colour for the model, so a card with a
// model needs color_default="#ffffff00" and no portrait. content/collection/ has pieces for both kinds.
class WidgetAnimalInfo : public WidgetBase, public IWidgetAnimal {
	COMPONENT(WidgetAnimalInfo, WidgetBase)
	FIELDS(m_color_default, m_widget_rarity, m_widgets_color, m_attach_point_world_object,
	       m_display_not_acquired, m_display_unique, m_flyoff_origin, m_label_category, m_label_name,
	       m_label_profit, m_label_profit_per_minute, m_label_animal_type, m_render_target,
	       m_widget_image_category, m_widget_image_portrait)
	ACTIONS(on_click, on_info_click)

	static constexpr engine::Color COLOR_GREY{100 / 255.f, 100 / 255.f, 100 / 255.f, 1};
	static constexpr const char* PORTRAIT_NAME_QUESTION_MARK =
	    "Textures/AnimalPortraits/T_AnimalPortrait_QuestionMark";

	static inline engine::Event<WidgetAnimalInfo*> on_widget_animal_info_click_event;

	// ---- Filling. Null or an unknown species empties and dismisses the card.
	virtual void populate(const Ptr<game::Animal>& animal);
	virtual void populate(const Ptr<AnimalDefinition>& definition);
	virtual void populate(game::AnimalType animal_type);
	virtual void populate(const ProductAnimal* product);
	// Shows the hidden card of a species that is still to be drawn. `any` is one that it may be, and gives
	// the rarity; `name` stands in place of its name.
	void populate_hidden(const Ptr<AnimalDefinition>& any, const std::string& name);
	// Both change the hidden flag without reloading the portrait or the model.
	virtual void toggle_hidden(bool is_hidden) { populate_widgets(is_hidden); }
	void populate_widgets(bool is_hidden);
	void load_resources(); // Does nothing while the card is inactive; it loads when it is enabled.
	void refresh() override;
	void reset(); // Empties and deactivates the card, and returns its model to the pool.
	void set_color(const engine::Color& color);

	// ---- What it shows. An empty card returns Invalid, an empty text, null or false.
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // Only set without an animal.
	game::AnimalCategory AnimalCategory() const;
	game::AnimalType AnimalType() const;
	std::string DisplayName() const;
	bool IsAvailableOnDisk() const;
	bool IsFavorite() const;
	bool IsHybrid() const;
	virtual std::string SpriteNameVariant() const;
	game::WidgetRarity* WidgetRarity() const;
	bool is_hidden() const; // True if the player may not see the portrait yet.
	std::string get_flyoff_text_acquisition() const;

	// ---- Motion. Both return seconds, or 0 if nothing plays.
	float play_animation(AnimationType type);
	float show_flyoffs(float delay, SceneNode end);

	virtual void on_click();
	void on_info_click();

	// ---- IWidgetAnimal
	game::AssetBundleType AssetBundleTypeAnimal() const override;
	engine::SceneObject* AttachPointWorldObject() const override { return m_attach_point_world_object.get(); }
	bool IsLoading() const override { return m_resource_loader.IsLoading(); }
	WidgetImage* Portrait() const override;
	std::string PortraitName() const override;
	game::Rarity Rarity() const override;
	RenderQueueTarget* RenderTarget() const override;
	game::WorldObjectAnimal* WorldObjectAnimal() const override;
	const game::ResourceID* WorldObjectID() const override;
	void refresh_color() override;
	void refresh_world_object_animal() override;
	void remove_world_object_animal() override;
	void set_world_object_animal(game::WorldObjectAnimal* world_object) override;

protected:
	virtual void populate_widgets();
	void add_listeners() override;
	void on_enable() override;
	void on_disable() override;

private:
	void show_content(Ptr<game::Animal> animal, Ptr<AnimalDefinition> definition);
	const AnimalDefinition* species() const;
	double get_profit_per_second() const;
	void on_profit_per_second_changed_listener() { refresh(); }

	// ---- Authored
	engine::Color m_color_default{1, 1, 1, 1};
	engine::Ref<game::WidgetRarity> m_widget_rarity;
	List<engine::UIWidgetColor> m_widgets_color;
	engine::Ref<engine::SceneObject> m_attach_point_world_object;
	engine::Ref<engine::SceneObject> m_display_not_acquired;
	engine::Ref<engine::SceneObject> m_display_unique;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	Label m_label_category;
	Label m_label_name;
	Label m_label_profit;
	Label m_label_profit_per_minute;
	Label m_label_animal_type;
	engine::Ref<RenderQueueTarget> m_render_target;
	engine::Ref<WidgetImage> m_widget_image_category;
	engine::Ref<WidgetImage> m_widget_image_portrait;

	Ptr<game::Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
	engine::Color m_color{1, 1, 1, 1};
	bool m_is_hidden = false;
	std::string m_hidden_name; // empty unless populate_hidden() filled the card
	AnimalResourceLoader m_resource_loader;
	engine::Ref<game::WorldObjectAnimal> m_world_object;
};

} // namespace game
