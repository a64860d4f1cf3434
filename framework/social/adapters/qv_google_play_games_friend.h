// One user of the game platform: the player or a friend.
#pragma once

#include "engine/core/event.h"
#include "platform/play_games/play_games_client.h"

#include <optional>
#include <string>

namespace hadrix {

class QVGooglePlayGamesFriend {
public:
	using Profile = platform::PlayGamesClient::Profile;
	static constexpr const char* DEFAULT_USER_NAME = "Unknown User";

	QVGooglePlayGamesFriend(const std::optional<Profile>& profile, const std::string& display_name);
	void load_user(const std::optional<Profile>& profile, const std::string& display_name); // ignores nullopt

	const std::string& Picture() const { return m_picture; } // a sprite name
	void set_Picture(const std::string& picture);
	bool PictureLoaded() const; // the picture is not the manager's default one
	std::string ToString() const;

	std::string Id;
	std::string UserName;
	std::string DisplayName;
	bool HasDefaultPicture = false;
	engine::Event<const std::string& /*picture*/> on_picture_updated_event;

private:
	std::string m_picture;
};

} // namespace hadrix
