// The container of a list of friend widgets.
#pragma once

#include "engine/objects/component.h"

#include <vector>

namespace game {

class WidgetFacebookFriend;

class FacebookFriendLayout : public engine::Component {
	COMPONENT(FacebookFriendLayout, engine::Component)
	FIELDS(m_widgets)

	FacebookFriendLayout();
	// Drops destroyed widgets from the list. If none is left, collects the widgets among the children.
	const std::vector<engine::Ref<WidgetFacebookFriend>>& Widgets();

private:
	std::vector<engine::Ref<WidgetFacebookFriend>> m_widgets;
};

} // namespace game
