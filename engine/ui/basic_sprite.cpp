/*
 * Draws a picture that is looked up by name at the first paint and then kept until the name
 * changes. While the atlas is prefetching, enabling the sprite or renaming its picture requests
 * that picture ahead of the first paint. The setters return early when nothing changes, so they
 * invalidate the widget only for a real change.
 */
#include "engine/ui/basic_sprite.h"

#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/look.h"

#include <algorithm>

namespace engine {

void UIBasicSprite::on_enable()
{
	UIWidget::on_enable();
	prefetch_picture();
}

// A sprite often gets its picture well before it can be seen, such as an animal while its egg still wobbles.
void UIBasicSprite::prefetch_picture() const
{
	if (!Atlas::is_prefetching()) return;
	// A name without a picture is passed over here. The longer side sets the requested size: a
	// sprite of 40 by 100 asks for 100.
	if (const Image* const image = Look::main().find_image(m_image_name))
		Atlas::prefetch(*image, std::max(size().x, size().y));
}

void UIBasicSprite::set_image_name(std::string name)
{
	if (name == m_image_name) return;
	m_image_name = std::move(name);
	m_image = nullptr;
	prefetch_picture();
	Invalidate(false);
}

void UIBasicSprite::set_fill_amount(float amount)
{
	// Clamped before the comparison, so 1.5 on a full sprite changes nothing.
	amount = std::clamp(amount, 0.f, 1.f);
	if (amount == m_fill_amount) return;
	m_fill_amount = amount;
	Invalidate(false);
}

void UIBasicSprite::paint(DrawList& list, const Place& place, float alpha)
{
	constexpr float DROP_ALPHA = 0.13f;
	if (!m_image) m_image = Look::main().image(m_image_name);
	Part part;
	// For the other types the part keeps its defaults, whatever the fill amount is.
	if (m_type == Type::Filled) part = {m_fill_amount, Part::From(m_fill_direction), m_is_fill_inverted};
	if (m_drop != 0) {
		Place beneath = place;
		// The shadow is drawn first, so that the picture covers it. A drop of 4 at a scale of 2
		// lowers it by 8.
		beneath.position.y -= m_drop * place.scale.y;
		list.image(m_image, beneath, size(), {0, 0, 0, DROP_ALPHA * alpha}, part);
	}
	list.image(m_image, place, size(), color().with_alpha(alpha), part);
}

} // namespace engine
