#include "engine/ui/tone.h"

#include "engine/core/log.h"
#include "engine/objects/scene_object.h"
#include "engine/render/look.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "engine/values/utf8.h"

#include <utility>

namespace engine {

static constexpr const char* DEFAULT_TONE = "slate";
static constexpr const char* MUTED_TONE = "stone";

UITone* UITone::around(const SceneObject& object)
{
	for (const SceneObject* at = &object; at; at = at->parent())
		if (const Ref<UITone> tone = at->get<UITone>()) return tone.get();
	return nullptr;
}

std::string UITone::resolve(std::string_view pattern, const SceneObject& object)
{
	const UITone* const tone = around(object);
	std::string name(pattern);
	replace_all(name, "@", !tone ? DEFAULT_TONE : tone->m_is_muted ? MUTED_TONE : tone->m_tone.c_str());
	return name;
}

void UITone::set_tone(std::string_view tone)
{
	if (tone == m_tone) return;
	if (Color color; !Look::main().find_color(tone, color))
		return log_error("There is no tone " + std::string(tone) + ".");
	m_tone = tone;
	restyle();
}

void UITone::set_muted(bool is_muted)
{
	if (std::exchange(m_is_muted, is_muted) != is_muted) restyle();
}

void UITone::restyle()
{
	for (UIToned* const toned : object().all_in_children<UIToned>())
		if (around(toned->object()) == this) toned->restyle();
}

void UIToned::restyle()
{
	const Ref<UIWidget> widget = object().get<UIWidget>();
	if (!widget) return;
	Color color = widget->color();
	const float alpha = color.a;
	if (const auto sprite = object().get<UISprite>(); sprite && !m_image_pattern.empty())
		sprite->set_sprite_name(UITone::resolve(m_image_pattern, object()));
	if (const auto label = object().get<UILabel>(); label && !m_style_pattern.empty())
		label->set_style(UITone::resolve(m_style_pattern, object()));
	if (!m_color_pattern.empty()) {
		const std::string name = UITone::resolve(m_color_pattern, object());
		if (!Look::main().find_color(name, color)) log_error("There is no color " + name + ".");
	}
	widget->set_color(color.with_alpha(alpha));
}

} // namespace engine
