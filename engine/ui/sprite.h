// A sprite or a shape of the common set.
#pragma once

#include "engine/ui/basic_sprite.h"

#include <string_view>

namespace engine {

class UISprite : public UIBasicSprite {
	COMPONENT(UISprite, UIBasicSprite)

public:
	static bool has(std::string_view name); // whether there is a picture of that name
	const std::string& sprite_name() const { return image_name(); }
	void set_sprite_name(std::string name) { set_image_name(std::move(name)); } // empty: shows nothing
};

} // namespace engine
