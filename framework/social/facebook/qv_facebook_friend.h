// One Facebook user: a friend, or the player.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"

#include <map>
#include <string>
#include <vector>

namespace hadrix {

// Parsing never fails: a value of the wrong type leaves its field empty or counts as 0.
class QVFacebookFriend {
public:
	using Tally = std::map<std::string, int32_t>; // counts by request type, and their sum under the tally key
	static constexpr const char* APP_REQUEST_TALLY_KEY = "data";

	explicit QVFacebookFriend(const engine::ValueMap* user) { load_user(user); }
	void load_user(const engine::ValueMap* user); // null changes nothing
	void load_user_data(const engine::ValueMap& user_data);
	static Tally parse_app_request_total(const engine::Value& request_data);
	std::string ToString() const;

	// ---- The picture, as a name for UITexture. It is the manager's default until the user's own has loaded.
	const std::string& Picture() const { return m_picture; }
	void set_Picture(std::string picture);
	bool PictureLoaded() const;
	void fail_picture_load(const std::string& reason) { on_picture_load_failed_event(reason); }
	engine::Event<const std::string& /*picture*/> on_picture_updated_event;
	engine::Event<const std::string& /*reason*/> on_picture_load_failed_event;

	std::string Id;
	std::map<std::string, std::string> SecondaryIds; // the user's ids in the business's other apps, by app id
	std::string FullName;
	std::string FirstName;
	std::string LastName;
	std::string PictureURL;
	bool HasDefaultPicture = false; // the picture at PictureURL is only a silhouette
	bool Loader = false;            // a download of the picture is in flight

	// ---- From the cloud user data
	engine::Date LastPlayedTime; // UTC; the zero date when unknown
	std::vector<std::string> FriendsInvited;
	Tally TotalAppRequestsSent;
	Tally RecentAppRequestsSent;
	Tally TotalAppRequestsAccepted;
	Tally RecentAppRequestsAccepted;

private:
	void load_picture_url(const engine::ValueMap& user);
	void load_secondary_ids(const engine::Value& ids_for_business);

	std::string m_picture;
};

} // namespace hadrix
