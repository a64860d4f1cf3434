#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/social/facebook/facebook_post_data.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

#include <map>
#include <string>
#include <vector>

using namespace hadrix;

namespace {

template<class T> T parse(const std::string& json)
{
	return T(&static_cast<const engine::ValueMap&>(MiniJsonExtensions::dictionary_from_json(json).value()));
}

} // namespace

TEST_CASE("a Facebook user is read from JSON with missing or mistyped members")
{
	GameFolder().play([] {
		const struct {
			const char* json;
			const char* id;
			const char* name;
			const char* url;
			bool is_silhouette;
		} cases[] = {
		    {R"({"id":"1","uid":"2","name":"Ann","pic":"a","pic_square":"b"})", "2", "Ann", "b", false},
		    {R"({"id":7,"name":3,"pic":"a","picture":""})", "", "", "", false},
		    {R"({"id":"1","pic":"a","picture":[]})", "1", "Unknown User", "", false},
		    {R"({"pic":"a","picture":{"data":{"url":"c","is_silhouette":true}}})", "", "Unknown User", "c",
		     true},
		    {R"({"pic":"a","picture":{"data":{}}})", "", "Unknown User", "a", false},
		};
		for (const auto& row : cases) {
			INFO(std::string(row.json));
			const auto user = parse<QVFacebookFriend>(row.json);
			CHECK(user.Id == row.id);
			CHECK(user.FullName == row.name);
			CHECK(user.PictureURL == row.url);
			CHECK(user.HasDefaultPicture == row.is_silhouette);
			CHECK((user.Picture() == "friend_unknown" && !user.PictureLoaded()));
		}

		auto user = parse<QVFacebookFriend>(R"({"id":"1","ids_for_business":{"data":[
		    {"id":"1","app":{"id":"own"}}, {"id":"5","app":{"id":"x"}}, {"id":"6","app":{"id":"x"}}, {"id":"7"}, 8]}})");
		CHECK(user.SecondaryIds == std::map<std::string, std::string>{{"x", "5"}});

		user.load_user_data(*MiniJsonExtensions::dictionary_from_json(R"({"LastPlayedTime":0,
		    "FriendsInvited":["a","b","a"], "TotalAppRequestsSent":{"A":3,"B":"many","C":1e12},
		    "RecentAppRequestsSent":{"A":2000000000,"B":2000000000}, "TotalAppRequestsAccepted":4})"));
		CHECK(user.LastPlayedTime == engine::Date(1970, 1, 1));
		CHECK(user.FriendsInvited == std::vector<std::string>{"a", "b"});
		CHECK(user.TotalAppRequestsSent ==
		      QVFacebookFriend::Tally{{"A", 3}, {"B", 0}, {"C", 0}, {"data", 3}});
		CHECK(user.RecentAppRequestsSent["data"] == INT32_MAX);
		CHECK(user.TotalAppRequestsAccepted == QVFacebookFriend::Tally{{"data", 0}});
		user.load_user_data({{"LastPlayedTime", 1e12}});
		CHECK(user.LastPlayedTime.is_none());
	});
}

TEST_CASE("a Facebook request takes its type from its data")
{
	GameFolder().play([] {
		const auto request = parse<QVFacebookRequest>(
		    R"({"id":"r","message":"Hi","from":{"id":"1"},"data":"{\"AppRequestType\":\"RewardKey\",\"n\":2}"})");
		CHECK(request.ToString() ==
		      "[QVFacebookRequest: FriendUID=1, Friend=, RequestId=r, RequestType=RewardKey, "
		      "Message=Hi Data={AppRequestType:RewardKey,n:2}]");
		for (const char* const json :
		     {"{}", R"({"data":"[1]","from":3})", R"({"data":"{"})", R"({"data":{}})"}) {
			const auto bare = parse<QVFacebookRequest>(json);
			CHECK((bare.Data.empty() && bare.RequestType == "DefaultAppRequest"));
		}
	});
}

TEST_CASE("an incomplete Facebook post reports its first missing text")
{
	const auto missing = [](const char* name, const char* caption, const char* description) -> std::string {
		try {
			FacebookPostData(name, caption, description, "", "");
		} catch (const FacebookPostData::InvalidValue& error) {
			return error.ParamName;
		}
		return {};
	};
	CHECK(missing("", "", "c") == "name");
	CHECK(missing("a", "", "") == "caption");
	CHECK(missing("a", "b", "") == "description");
	CHECK(missing("a", "b", "c").empty());
}
