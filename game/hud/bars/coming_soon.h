// Answers taps on screens that have not been built yet.
// Placeholder: remove this file once the festival screens exist.
#pragma once

#include "engine/content/texts.h"
#include "game/ui/base/interface_piece.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

// If the screen has no template, shows "Coming soon" at the button and returns true.
inline bool is_coming_soon(InterfacePiece& piece, std::string_view screen_class, const WidgetButton* button)
{
	if (UITemplateManager::has_template(screen_class)) return false;
	piece.show_flyoff_text(engine::Texts::get("LABEL_COMING_SOON"), button);
	return true;
}

} // namespace game
