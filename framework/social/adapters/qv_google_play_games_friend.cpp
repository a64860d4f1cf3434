#include "framework/social/adapters/qv_google_play_games_friend.h"

#include "engine/values/format.h"
#include "framework/social/adapters/qv_google_play_games_manager.h"

namespace hadrix {

QVGooglePlayGamesFriend::QVGooglePlayGamesFriend(const std::optional<Profile>& profile,
                                                 const std::string& display_name)
{
	load_user(profile, display_name);
}

void QVGooglePlayGamesFriend::load_user(const std::optional<Profile>& profile,
                                        const std::string& display_name)
{
	if (!profile) return;
	Id = profile->id;
	UserName = profile->user_name.empty() ? DEFAULT_USER_NAME : profile->user_name;
	DisplayName = display_name;
	if (profile->picture.empty())
		m_picture = QVGooglePlayGamesManager::Instance().DefaultUserImage();
	else
		set_Picture(profile->picture);
}

void QVGooglePlayGamesFriend::set_Picture(const std::string& picture)
{
	m_picture = picture;
	on_picture_updated_event(picture);
}

bool QVGooglePlayGamesFriend::PictureLoaded() const
{
	return m_picture != QVGooglePlayGamesManager::Instance().DefaultUserImage();
}

std::string QVGooglePlayGamesFriend::ToString() const
{
	return engine::format("[QVGooglePlayGamesFriend: Id={0}, UserName={1}, HasDefaultPicture={2}]", Id,
	                      UserName, HasDefaultPicture);
}

} // namespace hadrix
