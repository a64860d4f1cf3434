// A Facebook friend's name, picture and score, for lists of friends.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UITexture;
}
namespace hadrix {
class QVFacebookFriend;
}

namespace game {

class WidgetFacebookFriend : public WidgetBase {
	COMPONENT(WidgetFacebookFriend, WidgetBase)
	FIELDS(m_label_name, m_label_score, m_texture_picture)

	void populate(const Ptr<hadrix::QVFacebookFriend>& user); // null dismisses the widget
	void populate(const Ptr<hadrix::QVFacebookFriend>& user, int32_t score);

	// The widget shows no leaderboard, so these have nothing to do.
	void display_highest_leaderboard() {}
	void refresh_leaderboard() {}
	void on_leaderboard_data_loaded_listener() {}

private:
	engine::Routine picture_routine();

	Label m_label_name;
	Label m_label_score;
	engine::Ref<engine::UITexture> m_texture_picture;

	Ptr<hadrix::QVFacebookFriend> m_friend;
	engine::RoutineSlot m_coroutine_picture;
};

} // namespace game
