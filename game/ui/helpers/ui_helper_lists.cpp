#include "game/ui/helpers/ui_helper_lists.h"

#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game::UIHelper {

void set_available(const std::vector<Ref<WidgetButton>>& buttons, bool is_available)
{
	for (const auto& button : buttons)
		if (button) button->set_IsAvailable(is_available);
}

bool is_any_available(const std::vector<Ref<WidgetButton>>& buttons)
{
	return std::ranges::any_of(buttons, [](const auto& button) { return button && button->IsAvailable(); });
}

} // namespace game::UIHelper
