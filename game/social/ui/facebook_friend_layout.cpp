#include "game/social/ui/facebook_friend_layout.h"

#include "engine/objects/scene_object.h"
#include "game/social/ui/widget_facebook_friend.h"

namespace game {

static constexpr size_t INITIAL_CAPACITY = 30;

FacebookFriendLayout::FacebookFriendLayout() { m_widgets.reserve(INITIAL_CAPACITY); }

const std::vector<engine::Ref<WidgetFacebookFriend>>& FacebookFriendLayout::Widgets()
{
	std::erase_if(m_widgets, [](const auto& widget) { return !widget; });
	if (!m_widgets.empty()) return m_widgets;
	for (WidgetFacebookFriend* const widget : object().all_in_children<WidgetFacebookFriend>())
		m_widgets.emplace_back(widget);
	return m_widgets;
}

} // namespace game
