#include "engine/ui/renderer.h"

#include "engine/render/draw_list.h"
#include "engine/render/look.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

// ---- Material

void Material::set_values(const Values& values)
{
	if (std::exchange(m_values, values) != values) on_changed_event();
}

void Material::set_render_queue(int queue)
{
	if (std::exchange(m_values.render_queue, queue) != queue) on_changed_event();
}

void Material::set_brightness(float brightness)
{
	if (std::exchange(m_values.brightness, brightness) != brightness) on_changed_event();
}

void Material::set_desaturation(float desaturation)
{
	if (std::exchange(m_values.desaturation, desaturation) != desaturation) on_changed_event();
}

void Material::set_fill_color(const Color& color)
{
	if (std::exchange(m_values.fill_color, color) != color) on_changed_event();
}

// ---- Renderer

static std::shared_ptr<Material> material_named(const std::string& name)
{
	static auto& s_materials = *new std::map<std::string, std::shared_ptr<Material>>;
	std::shared_ptr<Material>& material = s_materials[name];
	if (!material) material = std::make_shared<Material>();
	return material;
}

Material& Renderer::shared_material()
{
	if (m_material) return *m_material;
	m_is_material_shared = !m_material_name.empty();
	use(m_is_material_shared ? material_named(m_material_name) : std::make_shared<Material>());
	return *m_material;
}

Material& Renderer::material()
{
	const Material::Values values = shared_material().values();
	if (std::exchange(m_is_material_shared, false)) {
		m_material->on_changed_event.remove<&Renderer::on_material_changed>(this);
		use(std::make_shared<Material>());
		m_material->set_values(values);
	}
	return *m_material;
}

void Renderer::use(std::shared_ptr<Material> material)
{
	m_material = std::move(material);
	m_material->on_changed_event.add<&Renderer::on_material_changed>(this);
	on_material_changed();
}

void Renderer::on_material_changed()
{
	set_render_queue(m_material->values().render_queue);
	Invalidate(false);
}

void Renderer::set_bend(const Bend& bend)
{
	if (std::exchange(m_bend, bend) != bend) Invalidate(false);
}

// There are no shaders, so the grey form and the silhouette are blended over the picture.
void Renderer::paint(DrawList& list, const Place& place, float alpha)
{
	if (!m_image) m_image = Look::main().image(m_image_name);
	// Models rest at many scales. Keeping to powers of two saves making a new picture for each of them.
	Place stepped = place;
	stepped.detail = std::exp2(std::round(std::log2(place.detail)));
	stepped.bend = m_bend;

	const Material::Values& values = shared_material().values();
	const float light = std::clamp(values.brightness, 0.f, 1.f);
	const float grey = std::clamp(values.desaturation, 0.f, 1.f);
	const float fill = std::clamp(values.fill_color.a, 0.f, 1.f);
	const Color lit = color() * Color{light, light, light, 1};
	if (fill < 1 || m_image->is_shape) {
		list.image(m_image, stepped, size(), lit.with_alpha(alpha));
		if (grey > 0) list.image(m_image, stepped, size(), lit.with_alpha(alpha * grey), Coloring::Grey);
	}
	if (fill > 0)
		list.image(m_image, stepped, size(), values.fill_color.with_alpha(alpha * fill), Coloring::White);
}

} // namespace engine
