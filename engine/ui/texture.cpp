#include "engine/ui/texture.h"

#include "engine/render/look.h"

namespace engine {

bool UITexture::set_texture(const std::string& path)
{
	const bool is_there = Look::main().find_image(path);
	set_image_name(is_there ? path : std::string());
	return is_there;
}

} // namespace engine
