// A large picture that is loaded by its path: a portrait, a banner.
#pragma once

#include "engine/ui/basic_sprite.h"

namespace engine {

class UITexture : public UIBasicSprite {
	COMPONENT(UITexture, UIBasicSprite)

public:
	const std::string& texture_name() const { return image_name(); }
	bool set_texture(const std::string& path); // returns false and shows nothing if there is no such picture
	void unload() { set_image_name({}); }
};

} // namespace engine
