// One picture that code can exchange: an icon, a portrait, a banner.
#pragma once

#include "game/enums/asset_bundle_type.h"
#include "game/ui/base/widget_base.h"

namespace engine {
class UIBasicSprite;
class UISprite;
class UITexture;
} // namespace engine

namespace game {

class ResourceID;

// Shows a sprite or a texture, scaled to fit the box m_width by m_height; without a box it keeps the
// template's size. The set_sprite and set_texture functions return true if a picture is shown.
class WidgetImage : public WidgetBase {
	COMPONENT(WidgetImage, WidgetBase)
	FIELDS(m_sprite, m_texture, m_width, m_height, m_is_clamped, m_is_free_aspect_ratio)

	// An empty name hides the widget; an unknown name is reported and leaves it unchanged.
	bool set_sprite(const std::string& sprite_name);
	// Without a name, or when it can't be loaded, the widget hides.
	bool set_texture(const std::string& name, game::AssetBundleType type = game::AssetBundleType::Invalid);
	bool set_texture(const class ResourceID* resource_id);
	// Each component of `size` above 0 sets that side of the box.
	bool set_texture(const std::string& name, engine::Vec2 size,
	                 game::AssetBundleType type = game::AssetBundleType::Invalid);
	bool set_texture(const engine::UITexture* other); // copies the texture that `other` shows
	void unload_texture();

	void set_alpha(float alpha);
	void set_color(const engine::Color& color);

	int32_t Width() const { return m_width; } // box width; 0 means unconstrained
	int32_t Height() const { return m_height; }
	void set_Width(int32_t width);
	void set_Height(int32_t height);
	engine::UISprite* Sprite() const;
	engine::UITexture* Texture() const;
	std::string SpriteName() const;
	std::string TextureName() const;
	bool IsAnchored() const;
	engine::SceneObject& Center(); // an object in the middle of the sprite

private:
	engine::UIBasicSprite* picture() const;
	bool show_picture(bool is_there);
	void clamp();
	void clamp_size();

	engine::Ref<engine::UISprite> m_sprite;
	engine::Ref<engine::UITexture> m_texture;
	int32_t m_width = 0;
	int32_t m_height = 0;
	bool m_is_clamped = false;           // never larger than the picture itself
	bool m_is_free_aspect_ratio = false; // exactly as large as the box
	engine::Ref<engine::SceneObject> m_center;
	engine::RoutineSlot m_wait_to_clamp_size;
};

} // namespace game
