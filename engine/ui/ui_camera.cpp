#include "engine/ui/ui_camera.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"

#include <algorithm>

namespace engine {

static std::vector<UICamera*>& cameras()
{
	static std::vector<UICamera*> all;
	return all;
}

int Layer::find(std::string_view name)
{
	return name == "UI" ? UI : name == "World" ? WORLD : name == "Default" ? DEFAULT : -1;
}

void UICamera::on_enable() { cameras().push_back(this); }
void UICamera::on_disable() { std::erase(cameras(), this); }

Camera UICamera::of(int layer)
{
	const auto at = std::ranges::find(cameras(), layer, &UICamera::m_layer);
	return at != cameras().end() ? (*at)->camera() : Camera();
}

Camera UICamera::camera() const
{
	const Pose& pose = object().world();
	Camera camera;
	camera.position = pose.position;
	camera.rotation = pose.rotation;
	camera.field_of_view = m_field_of_view;
	return camera;
}

} // namespace engine
