// The cameras of the drawing layers.
#pragma once

#include "engine/objects/component.h"
#include <string_view>

namespace engine {

struct Camera;

// Drawing layers of scene objects.
struct Layer {
	static constexpr int DEFAULT = 0;
	static constexpr int UI = 5;
	static constexpr int WORLD = 8;
	static int find(std::string_view name); // "Default", "UI", "World"; -1 when there is none of that name
};

// Views one layer from its object's position. Layers without a UICamera use the default UI camera, for which
// the view spans -1 to 1.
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
