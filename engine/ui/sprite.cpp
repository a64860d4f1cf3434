#include "engine/ui/sprite.h"

#include "engine/render/look.h"

namespace engine {

bool UISprite::has(std::string_view name) { return Look::main().find_image(name); }

} // namespace engine
