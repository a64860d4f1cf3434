// Sells one coin bundle.
#pragma once

#include "game/shop/ui/products/widget_product_currency.h"

#include <optional>

namespace engine {
class Animation;
class AnimationClip;
} // namespace engine

namespace game {

class ProductCurrencySoft;

// After the shop level has risen, the tutorial lets every bundle show its previous amount (the preview) and
// then plays a clip on each widget that reveals the new one.
class WidgetProductCurrencySoft : public WidgetProductCurrency {
	COMPONENT(WidgetProductCurrencySoft, WidgetProductCurrency)
	FIELDS(m_animation_level_up, m_animation_clip_level_up, m_animation_clip_level_up_free)
	ACTIONS(on_animation_level_up, on_animation_level_up_free)

	void populate(ProductBase* product) override;
	void refresh() override;
	bool is_product_valid(const ProductBase* product) const override;
	void on_purchase_click() override; // during a preview it only reveals the current amount

	// ---- Previews. A shop level below 0 means no preview.
	static void set_preview_level(int32_t shop_level); // of every bundle
	static void clear_preview_level() { set_preview_level(-1); }
	// Has no effect before the first call for every bundle.
	static void set_preview_level(const ProductCurrencySoft* product, int32_t shop_level);
	static void clear_preview_level(const ProductCurrencySoft* product) { set_preview_level(product, -1); }
	int32_t get_shop_level() const; // the level whose amounts it shows; -1 without a bundle

	void play_animation_clip_level_up();
	void play_animation_clip_level_up_free();
	void on_animation_level_up(); // called by the clips at the reveal
	void on_animation_level_up_free() { on_animation_level_up(); }

protected:
	WidgetButton* get_button_variant() override;
	void add_listeners() override;

private:
	bool is_free() const;

	static inline std::optional<std::map<int32_t, int32_t>> s_preview_levels; // by the bundle's sort order

	engine::Ref<engine::Animation> m_animation_level_up;
	engine::Ref<engine::AnimationClip> m_animation_clip_level_up;
	engine::Ref<engine::AnimationClip> m_animation_clip_level_up_free;
};

} // namespace game
