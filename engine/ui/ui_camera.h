// The cameras of the drawing layers.
#pragma once

#include "engine/core/component.h"
#include <string_view>

namespace engine {

struct Camera;

// Drawing layers of scene objects.
struct Layer {
	static constexpr int DEFAULT = 0, UI = 5, WORLD = 8;
	static int find(std::string_view name); // "Default", "UI", "World"; -1 when there is none of that name
};

// Sees the objects of one layer, from where its object stands. Layers without a camera of their own are seen
// by the camera of the toolkit, through which the view spans from -1 to 1.
class UICamera : public Component {
	COMPONENT(UICamera, Component)
	FIELDS(m_layer, m_field_of_view)

public:
	static Camera of(int layer);

	Camera camera() const;
	int layer() const { return m_layer; }
	void set_layer(int layer) { m_layer = layer; }
	void set_field_of_view(float degrees) { m_field_of_view = degrees; } // 0: no perspective

protected:
	void on_enable() override;
	void on_disable() override;

private:
	int32_t m_layer = Layer::UI;
	float m_field_of_view = 0;
};

} // namespace engine
