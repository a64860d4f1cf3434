/*
 * Fills a widget with a friend's name, picture and score, and swaps the picture in from a routine
 * if it is still loading when the widget is populated.
 */
#include "game/social/ui/widget_facebook_friend.h"

#include "engine/ui/label.h"
#include "engine/ui/texture.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void WidgetFacebookFriend::populate(const Ptr<hadrix::QVFacebookFriend>& user)
{
	m_friend = user;
	if (!m_friend) return dismiss();
	UIHelper::set_value(m_label_name, m_friend->FullName);
	show(); // first, because a hidden widget cannot run routines
	if (!m_texture_picture) return;
	m_texture_picture->set_texture(m_friend->Picture());
	if (m_friend->PictureLoaded()) return;
	hadrix::QVFacebookManager::load_friend_picture(m_friend);
	if (is_enabled()) start_coroutine(picture_routine(), m_coroutine_picture);
}

void WidgetFacebookFriend::populate(const Ptr<hadrix::QVFacebookFriend>& user, int32_t score)
{
	populate(user);
	UIHelper::set_value(m_label_score, score);
}

// Reads m_friend again after each frame: a widget populated anew waits for the new friend's
// picture, and one whose friend was cleared ends the wait without touching the texture.
engine::Routine WidgetFacebookFriend::picture_routine()
{
	while (m_friend && !m_friend->PictureLoaded()) co_await engine::next_frame;
	if (m_friend && m_texture_picture) m_texture_picture->set_texture(m_friend->Picture());
}

} // namespace game
