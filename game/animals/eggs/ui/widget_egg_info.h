// The card of an egg: its picture, name, range of rarities and timer.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class Egg;
class EggDefinition;
class ProductEgg;
class ProductEggAccelerate;
class ProductEggHybrid;
class RewardDefinitionEgg;
class RewardEgg;
class WidgetImage;
class WidgetRarity;
enum class EggType : int32_t;

// Shows either one egg or a kind of egg. Populating it with something that stands for no egg dismisses it.
class WidgetEggInfo : public WidgetBase {
	COMPONENT(WidgetEggInfo, WidgetBase)
	FIELDS(m_label_name, m_widget_image, m_widget_image_category, m_widget_rarity, m_label_timer,
	       m_render_target, m_attach_point_world_object)

	const Ptr<game::Egg>& Egg() const { return m_egg; }
	const Ptr<EggDefinition>& Definition() const { return m_definition; } // Null while it shows an egg.
	engine::SceneObject* RenderTarget() const { return m_render_target.get(); }
	engine::SceneObject* AttachPointWorldObject() const { return m_attach_point_world_object.get(); }

	void populate(const Ptr<game::Egg>& egg);
	void populate(const Ptr<EggDefinition>& definition);
	void populate(EggType egg_type);
	void populate(const ProductEgg* product);
	void populate(const ProductEggAccelerate* product);
	void populate(const ProductEggHybrid* product);
	void populate(const Ptr<RewardEgg>& reward); // An egg box does not give away what it holds.
	void populate(const Ptr<RewardDefinitionEgg>& definition);
	void refresh() override;
	void reset(); // Forgets the egg and hides.

protected:
	double get_timer_seconds(Label label) override;

private:
	void show_definition(const Ptr<EggDefinition>& definition);

	Label m_label_name;
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<WidgetImage> m_widget_image_category;
	engine::Ref<WidgetRarity> m_widget_rarity;
	Label m_label_timer;
	engine::Ref<engine::SceneObject> m_render_target;
	engine::Ref<engine::SceneObject> m_attach_point_world_object;

	Ptr<game::Egg> m_egg;
	Ptr<EggDefinition> m_definition;
};

} // namespace game
