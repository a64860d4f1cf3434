#include "framework/social/facebook/qv_facebook_friend.h"

#include "engine/values/format.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/text/object_parser.h"
#include "framework/social/facebook/qv_facebook_manager.h"

#include <algorithm>
#include <cstdint>
#include <utility>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;

static std::string text_of(const Value& value) { return value.get_or(std::string()); }

static std::string name_in(const ValueMap& user, std::string_view key)
{
	const Value* const name = user.find(key);
	return name ? text_of(*name) : "Unknown User";
}

void QVFacebookFriend::load_user(const ValueMap* user)
{
	if (!user) return;
	SecondaryIds.clear();
	LastPlayedTime = {};
	FriendsInvited.clear();
	TotalAppRequestsSent = RecentAppRequestsSent = TotalAppRequestsAccepted = RecentAppRequestsAccepted = {};

	for (const char* const key : {"id", "uid"})
		if (const Value* const id = user->find(key)) Id = text_of(*id);
	FullName = name_in(*user, "name");
	FirstName = name_in(*user, "first_name");
	LastName = name_in(*user, "last_name");
	load_picture_url(*user);
	set_Picture(QVFacebookManager::DefaultUserImage());
	if (const Value* const ids = user->find("ids_for_business")) load_secondary_ids(*ids);
}

void QVFacebookFriend::load_picture_url(const ValueMap& user)
{
	std::string url;
	for (const char* const key : {"pic", "pic_square"})
		if (const Value* const address = user.find(key)) url = text_of(*address);
	if (const Value* const picture = user.find("picture")) {
		if (picture->kind() != Value::Map) {
			url = text_of(*picture);
		} else if (const auto* const data = (*picture)["data"].get_if<ValueMap>()) {
			if (const Value* const address = data->find("url")) url = text_of(*address);
			if (const Value* const flag = data->find("is_silhouette"))
				HasDefaultPicture = flag->get_or(false);
		}
	}
	if (!url.empty()) PictureURL = url;
}

void QVFacebookFriend::load_secondary_ids(const Value& ids_for_business)
{
	const auto* const entries = ids_for_business["data"].get_if<ValueList>();
	if (!entries) return;
	for (const Value& entry : *entries) {
		const auto* const id = entry["id"].get_if<std::string>();
		const auto* const app_id = entry["app"]["id"].get_if<std::string>();
		if (id && app_id && *id != Id) SecondaryIds.try_emplace(*app_id, *id);
	}
}

void QVFacebookFriend::load_user_data(const ValueMap& user_data)
{
	const Value data = user_data;
	int32_t seconds = 0;
	const bool has_time =
	    ObjectParser::try_convert_to_int(data["LastPlayedTime"], seconds, /*show_errors=*/false);
	LastPlayedTime = has_time ? DateTimeUtilities::UNIX_EPOCH.add_seconds(seconds) : engine::Date();

	FriendsInvited.clear();
	for (const Value& entry : data["FriendsInvited"].get_or(ValueList())) {
		const auto* const id = entry.get_if<std::string>();
		if (id && std::ranges::find(FriendsInvited, *id) == FriendsInvited.end())
			FriendsInvited.push_back(*id);
	}

	TotalAppRequestsAccepted = parse_app_request_total(data["TotalAppRequestsAccepted"]);
	TotalAppRequestsSent = parse_app_request_total(data["TotalAppRequestsSent"]);
	RecentAppRequestsAccepted = parse_app_request_total(data["RecentAppRequestsAccepted"]);
	RecentAppRequestsSent = parse_app_request_total(data["RecentAppRequestsSent"]);
}

QVFacebookFriend::Tally QVFacebookFriend::parse_app_request_total(const Value& request_data)
{
	Tally tally;
	int64_t sum = 0;
	for (const auto& [type, count] : request_data.get_or(ValueMap())) {
		if (type == APP_REQUEST_TALLY_KEY)
			continue; // a sum that came with the data must not be added to itself
		tally[type] = ObjectParser::int_or_default(count, 0, /*show_errors=*/false);
		sum += tally[type];
	}
	tally[APP_REQUEST_TALLY_KEY] = int32_t(std::clamp<int64_t>(sum, INT32_MIN, INT32_MAX));
	return tally;
}

void QVFacebookFriend::set_Picture(std::string picture)
{
	m_picture = picture;
	on_picture_updated_event(picture);
}

bool QVFacebookFriend::PictureLoaded() const
{
	return !m_picture.empty() && m_picture != QVFacebookManager::DefaultUserImage();
}

std::string QVFacebookFriend::ToString() const
{
	return engine::format(
	    "[QVFacebookFriend: Id={0}, FullName={1}, FirstName={2}, LastName={3}, PictureURL={4}, "
	    "HasDefaultPicture={5}, Loader={6}, Picture={7}]",
	    Id, FullName, FirstName, LastName, PictureURL, HasDefaultPicture, Loader, m_picture);
}

} // namespace hadrix
