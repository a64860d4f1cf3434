/*
 * Checks the rules behind the Facebook features without touching their screens: what a missing
 * module does, how pictures queue, when rewards unlock, how daily limits are counted, and which
 * requests are kept. Most cases drive the manager and then step the game, because the scripted
 * module answers in later frames. Listeners write what they hear to one shared list, which is
 * compared as a whole, so order and number count too. The last case builds exchange entries
 * directly, with no login.
 */
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/social/facebook/facebook_post_data.h"
#include "game/social/facebook_exchange_data.h"
#include "tests/game/social/facebook_fixture.h"

using namespace facebook_test;
using Rewards = FacebookRewardManager;

// The events take their listeners as template arguments, so a listener cannot capture a local list
// and writes to this one.
static Ids s_heard;
static void hear(const std::string& message) { s_heard.push_back(message); }
static void hear_attempt() { hear("attempt"); }

TEST_CASE("without a Facebook module a login fails after a second and everything else at once")
{
	GameFolder().play([] {
		start_online();
		const std::string absent = "Facebook Module Not Installed";
		QVFacebookManager::on_login_attempt_event.add<&hear_attempt>();
		// The four failure events have the same type, so one listener serves them all. It records
		// only the message, not which event sent it.
		for (auto* const event :
		     {&QVFacebookManager::on_login_failed_event, &QVFacebookManager::on_app_request_failed_event,
		      &QVFacebookManager::on_app_invite_failed_event, &QVFacebookManager::on_feed_post_failed_event})
			event->add<&hear>();

		QVFacebookManager::login();
		QVFacebookManager::login();
		// Together with the next wait this brackets the delay: no failure after 0.9 seconds, both
		// after 1.1. Both attempts are announced before either failure, and the second login is
		// not swallowed by the first.
		run_for(0.9);
		CHECK(s_heard == Ids{"attempt", "attempt"});
		run_for(0.2);
		CHECK(std::exchange(s_heard, {}) == Ids{"attempt", "attempt", absent, absent});

		// No time passes between these three calls and the check, so their failures must be raised
		// within the calls.
		QVFacebookManager::send_app_request("", "", ASK, {}, {"1"});
		QVFacebookManager::show_app_invite_request("", "", "AppInvite", {});
		QVFacebookManager::post_to_feed({"a", "b", "c", "", ""});
		CHECK(s_heard == Ids(3, absent));
		CHECK_FALSE((QVFacebookManager::IsLoggedIn() || QVFacebookManager::CurrentUser()));
		CHECK_FALSE(Rewards::can_send_invites());
	});
}

TEST_CASE("Facebook pictures load five at a time, and a logout forgets the friends")
{
	GameFolder().play([] {
		Module& module = start_with_friends(12);
		const auto friends = QVFacebookManager::Friends();
		// The second round asks again for pictures that are already loading or queued. It must add
		// nothing, or the count would exceed 11 below.
		for (int32_t round = 0; round < 2; ++round)
			for (const auto& user : friends) QVFacebookManager::load_friend_picture(user);
		CHECK(module.num_picture_loads == 5);
		// The last friend is still queued behind the first five, so cancelling keeps its load from
		// ever starting: 12 friends less one gives 11 loads.
		QVFacebookManager::cancel_load_friend_picture_request(friends.back());
		Player::step(5);
		CHECK(module.num_picture_loads == 11);
		CHECK((friends[10]->PictureLoaded() && !friends[11]->PictureLoaded()));

		module.error = "No picture";
		friends[11]->on_picture_load_failed_event.add<&hear>();
		// The cancelled friend can be asked for again. The load is started before the logout, and
		// its failure is still reported afterwards.
		QVFacebookManager::load_friend_picture(friends[11]);
		module.receive_request(0, GIFT); // arrives after the logout
		QVFacebookManager::logout();
		Player::step(2);
		CHECK(s_heard == Ids{"No picture"});
		CHECK((QVFacebookManager::Friends().empty() && QVFacebookManager::Requests().empty()));
		CHECK((QVFacebookManager::UserID().empty() && QVFacebookManager::SessionToken().empty()));
	});
}

TEST_CASE("Facebook rewards become available at level 7 or with the first key")
{
	GameFolder().play([] {
		run_to_habitat();
		claim_level(6);
		CHECK(Rewards::DescriptionUnavailable().find('7') != std::string::npos);
		claim_level(7);
		CHECK((Rewards::IsAvailable() && Rewards::DescriptionUnavailable().empty()));
	});
	// A new game, so that the key alone unlocks the rewards, without the level claimed above.
	GameFolder().play([] {
		run_to_habitat();
		CHECK_FALSE(Rewards::IsAvailable());
		give(CurrencyType::RewardKey, 1);
		CHECK(Rewards::IsAvailable());
	});
}

TEST_CASE("the daily Facebook limits hold across a restart and end at 04:00 UTC")
{
	// The clock is set before the game starts, and both sessions use the same twelve friends.
	const auto start_at = [](double hours) -> Module& {
		set_device_hours(hours);
		return start_with_friends(12);
	};
	GameFolder folder;
	folder.play([&] {
		Module& module = start_at(23);
		REQUIRE((Rewards::can_send_requests(ASK) && Rewards::can_send_invites()));
		// From 23:00 to 04:00 is five hours. The tolerance of one percent, about three minutes,
		// covers the time the start takes.
		CHECK(Rewards::get_seconds_remaining(ASK) == doctest::Approx(5 * HOUR).epsilon(0.01));
		// The first batch is saved sorted and without its duplicate, as 1001,1002. Of the second
		// batch only 1000 is new, and it goes to the end.
		Rewards::update_sent_app_requests({"1002", "1001", "1002"}, ASK);
		Rewards::update_sent_app_requests({"1001", "1000"}, ASK);
		CHECK(SaveSystem::get_string("Social::RequestTypeRewardKey") == "1001,1002,1000");
		// Six more make nine friends asked, which still leaves room. The two after that make
		// eleven, and the next session finds the limit reached although one of the twelve friends
		// has not been asked.
		Rewards::update_sent_app_requests({"1003", "1004", "1005", "1006", "1007", "1008"}, ASK);
		CHECK(Rewards::can_send_requests(ASK));
		Rewards::update_sent_app_requests({"1009", "1010"}, ASK);

		// Neither event may use up an invite. Otherwise the first round below would leave fewer
		// than 5 - 3 = 2.
		QVFacebookManager::on_app_invite_completed_event({"1"}, "AppInvite");
		QVFacebookManager::on_app_invite_completed_event({"1"}, "");
		module.invitees = {"1", "2", "3"};
		// Three invitees are counted each time, even when they are the same ones again. The second
		// round takes three from two and must stop at zero.
		for (const int32_t remaining : {2, 0}) {
			QVFacebookManager::show_app_invite_request("", "", "AppInvite", {});
			Player::step(2);
			CHECK(Rewards::NumRemainingInvites() == remaining);
		}
		CHECK_FALSE((Rewards::can_send_requests("") || Rewards::get_num_requests_remaining("") > 0));
	});
	// The same folder, so the counts come from the save of the first session.
	folder.play([&] {
		start_at(24 + 3.99); // 36 seconds before the reset
		CHECK_FALSE((Rewards::can_send_requests(ASK) || Rewards::can_send_invites()));
		CHECK(Rewards::get_available_friends(ASK).size() == 1);
		// Each request type has its own limit, so the used-up key requests do not block this one.
		CHECK(Rewards::can_send_requests("Treat"));

		// Stops half a second before the reset, and the one second after it crosses the reset.
		// Both limits must therefore end within that second.
		run_for(Rewards::get_seconds_remaining(ASK) - 0.5);
		CHECK_FALSE((Rewards::can_send_requests(ASK) || Rewards::can_send_invites()));
		run_for(1);
		CHECK((Main::Date().hour() == 4 && Main::Date().minute() == 0));
		CHECK((Rewards::can_send_requests(ASK) && Rewards::can_send_invites()));
		CHECK((Rewards::get_available_friends(ASK).size() == 12 && Rewards::NumRemainingInvites() == 5));
		CHECK(Rewards::get_seconds_remaining(ASK) == doctest::Approx(DAY).epsilon(0.001));
	});
}

TEST_CASE("unusable Facebook requests are discarded when they arrive")
{
	GameFolder().play([] {
		Module& module = start_with_friends(2);
		// The third friend has an empty first name, which makes even a valid gift from it
		// unusable.
		module.friends.push_back({{{"id", "5"}, {"name", "No First"}, {"first_name", ""}}, {}});
		module.receive_request(0, GIFT);
		module.receive_request(1, "Treat");
		// Braces evaluate their elements from left to right, so the ids are listed in the order of
		// arrival, as the module lists the discarded ones.
		const Ids unusable{module.receive_request(0, "AgreementPony"), module.receive_request(0, "Agreement"),
		                   module.receive_request(1, ""), module.receive_request(2, GIFT)};
		// The third friend was added after the login, so a new login is needed to load it along
		// with the requests.
		QVFacebookManager::logout();
		Player::step(2);
		log_in();
		CHECK(module.discarded_request_ids == unusable);
		CHECK(QVFacebookManager::Requests().size() == 2);
	});
}

TEST_CASE("a Facebook exchange takes its sort order from the friend and its amount from the request")
{
	GameFolder().play([] {
		run_to_habitat();
		const double now = hadrix::DateTimeUtilities::get_timestamp_from_epoch_double(Main::Date());
		const auto played = [&](double days) {
			return engine::ValueMap::Entry{"LastPlayedTime", now - days * DAY};
		};
		// The weight is the expected sort order. Entries above 4 start ticked, so 26 days with
		// weight 4 starts unticked and 400 days with weight 5 starts ticked.
		const struct {
			engine::ValueMap user_data;
			int32_t weight;
		} friends[] = {
		    {{}, 3},
		    {{played(0)}, 9},
		    {{played(16.8)}, 2},
		    {{played(26)}, 4},
		    {{played(400)}, 5},
		    // More recent than total entries: the first term is 0, not NaN.
		    {{played(0), {"RecentAppRequestsAccepted", engine::ValueMap{{"A", 1}}}}, 10},
		};
		for (const auto& row : friends) {
			const auto user = std::make_shared<hadrix::QVFacebookFriend>(nullptr);
			if (!row.user_data.empty()) user->load_user_data(row.user_data);
			const FacebookExchangeData entry(user, CurrencyType::RewardKey);
			CHECK(entry.SortOrder() == row.weight);
			CHECK(entry.IsSelected == (row.weight > 4));
		}

		// A gift is accepted and a request for keys is sent an answer. The VIP mark is expected
		// only where the amount exceeds the usual five.
		const auto check = [](const std::string& type, FacebookExchangeState state, double amount) {
			INFO(type);
			const auto request = std::make_shared<hadrix::QVFacebookRequest>(nullptr);
			request->RequestType = type;
			const FacebookExchangeData entry(request);
			CHECK(entry.State == state);
			CHECK(entry.CurrencyDelta.at(0).Amount() == amount);
			CHECK(entry.IsVIP == (amount > 5));
		};
		check(GIFT, FacebookExchangeState::Accept, 5);
		check("AgreementPremium", FacebookExchangeState::Accept, 0);
		// VIP status raises a received gift from 5 to 6 keys, but not the gift sent in answer to a
		// request. The checks above must run before it is given.
		give(CurrencyType::VIPTime, 24);
		give(CurrencyType::VIP, 4250);
		check(GIFT, FacebookExchangeState::Accept, 6);
		check(ASK, FacebookExchangeState::Send, 5);
	});
}
