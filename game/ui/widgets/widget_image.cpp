#include "game/ui/widgets/widget_image.h"

#include "engine/render/look.h"
#include "engine/ui/sprite.h"
#include "engine/ui/texture.h"
#include "game/resources/resource_manager.h"
#include "game/ui/helpers/ui_helper_places.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

bool WidgetImage::show_picture(bool is_there)
{
	object().set_active(is_there);
	if (is_there) clamp();
	return is_there;
}

bool WidgetImage::set_sprite(const std::string& sprite_name)
{
	if (sprite_name.empty()) return show_picture(false);
	if (!m_sprite) return false;
	if (!engine::UISprite::has(sprite_name)) {
		engine::Look::main().image(sprite_name); // reports it, once
		return false;
	}
	m_sprite->set_sprite_name(sprite_name);
	return show_picture(true);
}

bool WidgetImage::set_texture(const std::string& name, game::AssetBundleType type)
{
	if (name.empty()) return show_picture(false);
	if (!m_texture) return false;
	const std::string image = ResourceManager::load_texture(name, type);
	return show_picture(!image.empty() && m_texture->set_texture(image));
}

bool WidgetImage::set_texture(const class ResourceID* resource_id)
{
	return resource_id ? set_texture(resource_id->FilePath(), resource_id->AssetBundleType())
	                   : show_picture(false);
}

bool WidgetImage::set_texture(const std::string& name, engine::Vec2 size, game::AssetBundleType type)
{
	if (size.x > 0) m_width = int32_t(std::nearbyint(size.x));
	if (size.y > 0) m_height = int32_t(std::nearbyint(size.y));
	return set_texture(name, type);
}

bool WidgetImage::set_texture(const engine::UITexture* other)
{
	return show_picture(m_texture && other && m_texture->set_texture(other->texture_name()));
}

void WidgetImage::unload_texture()
{
	if (m_texture) m_texture->unload();
}

void WidgetImage::set_alpha(float alpha)
{
	if (m_sprite) m_sprite->set_alpha(alpha);
	if (m_texture) m_texture->set_alpha(alpha);
}

void WidgetImage::set_color(const engine::Color& color)
{
	if (m_sprite) m_sprite->set_color(color);
	if (m_texture) m_texture->set_color(color);
}

void WidgetImage::set_Width(int32_t width)
{
	m_width = width;
	clamp();
}
void WidgetImage::set_Height(int32_t height)
{
	m_height = height;
	clamp();
}

engine::UISprite* WidgetImage::Sprite() const { return m_sprite.get(); }
engine::UITexture* WidgetImage::Texture() const { return m_texture.get(); }
std::string WidgetImage::SpriteName() const { return m_sprite ? m_sprite->sprite_name() : std::string(); }
std::string WidgetImage::TextureName() const { return m_texture ? m_texture->texture_name() : std::string(); }

engine::UIBasicSprite* WidgetImage::picture() const
{
	if (m_sprite) return m_sprite.get();
	return m_texture.get();
}

bool WidgetImage::IsAnchored() const { return picture() && picture()->is_anchored(); }

engine::SceneObject& WidgetImage::Center()
{
	if (!m_center) m_center = &object().add_child("Center");
	m_center->set_position(UIHelper::local_center(m_sprite.get()));
	return *m_center;
}

// ---- Size

void WidgetImage::clamp()
{
	if (IsAnchored() && is_enabled()) // its edges may move in this frame
		wait_to_call([this] { clamp_size(); }, m_wait_to_clamp_size);
	else
		clamp_size();
}

// Returns the factor that fits a picture of the size `own` into the box. A width or height of 0 sets no
// limit.
static float scale_to_fit(engine::Vec2 own, int32_t width, int32_t height)
{
	const float by_width = width >= 1 ? float(width) / own.x : std::numeric_limits<float>::max();
	const float by_height = height >= 1 ? float(height) / own.y : std::numeric_limits<float>::max();
	return width >= 1 || height >= 1 ? std::min(by_width, by_height) : 1;
}

void WidgetImage::clamp_size()
{
	engine::UIBasicSprite* const shown = picture();
	if (!shown) return;
	if (shown->is_anchored()) {
		shown->update_anchors();
		if (m_width == 0 && m_height == 0) return;
	}
	const engine::Vec2 own = shown->picture_size();
	if (m_is_free_aspect_ratio) return shown->set_size({float(m_width), float(m_height)});
	if (own.x <= 0 || own.y <= 0) return;
	float scale = scale_to_fit(own, m_width, m_height);
	if (m_is_clamped) scale = std::clamp(scale, 0.f, 1.f);
	shown->set_size({std::floor(own.x * scale), std::floor(own.y * scale)});
}

} // namespace game
