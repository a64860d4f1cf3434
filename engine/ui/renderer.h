// Flat models that share the render queue with the interface.
#pragma once

#include "engine/core/event.h"
#include "engine/render/draw_list.h"
#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

struct Image;

// How a renderer is drawn. Several renderers may share one material.
class Material {
public:
	struct Values {
		int render_queue = -1;        // -1: that of the renderer's panel
		float brightness = 1;         // 0 is black
		float desaturation = 0;       // 1 is grey
		Color fill_color{1, 1, 1, 0}; // covers the picture as far as its alpha says
		bool operator==(const Values&) const = default;
	};

	const Values& values() const { return m_values; }
	void set_values(const Values& values);
	void set_render_queue(int queue);
	void set_brightness(float brightness);
	void set_desaturation(float desaturation);
	void set_fill_color(const Color& color);

	Event<> on_changed_event;

private:
	Values m_values;
};

// Draws one sprite or shape of a model: <cutout sprite="SpriteAnimal_Tiger" size="184"/>. It is laid out,
// faded and clipped like a widget, but its material decides its render queue and colours. Renderers that name
// the same material="..." share it until one asks for its own instance.
class Renderer : public UIWidget {
	COMPONENT(Renderer, UIWidget)
	FIELDS(m_image_name, m_material_name)

public:
	const std::string& image_name() const { return m_image_name; }
	Material& shared_material(); // the one in use, which is the instance once there is one
	Material& material();        // this renderer's own instance, copied from the shared one on first use

	bool is_drawn() const override { return !m_image_name.empty(); }
	void paint(DrawList& list, const Place& place, float alpha) override;
	void set_bend(const Bend& bend); // bends a sprite, but not a shape

protected:
	void on_wake() override { shared_material(); }

private:
	friend struct UIElements;
	void use(std::shared_ptr<Material> material);
	void on_material_changed();

	std::string m_image_name;
	std::string m_material_name; // empty: the material is not shared
	std::shared_ptr<Material> m_material;
	bool m_is_material_shared = false;
	Bend m_bend;
	const Image* m_image = nullptr; // null until it is first drawn
};

} // namespace engine
