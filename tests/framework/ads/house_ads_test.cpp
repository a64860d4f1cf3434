// The ad networks' stand-ins, which show house adverts, played by touch in the running game.
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/services/metrics/metrics_keys.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "platform/house_ads/house_banner.h"
#include "platform/house_ads/house_card.h"
#include "tests/framework/ads/ad_fixture.h"
#include "tests/support/metrics_tap.h"

using namespace ad_test;
using namespace hadrix;

namespace {

// Nothing resets these counters. The checks rely on each play starting with them at zero, as when
// the offer test expects 0 points right after its first offer.
int32_t s_points = 0;
int s_failures = 0;

void on_granted(const RewardInfo& reward)
{
	// A video's reward comes before the event of its dismissal.
	CHECK((reward.m_is_offerwall || AdSystem::is_incent_video_active()));
	s_points += reward.m_reward_amount;
}
void on_failed(Text, Text) { ++s_failures; }

// The handlers are added before the ads start, because points left over from a killed session may
// be granted during the start itself.
void start_game()
{
	AdSystem::OnIncentVideoRewardGrantedEvent.add<&on_granted>();
	AdSystem::OnOfferwallRewardGrantedEvent.add<&on_granted>();
	AdSystem::OnIncentVideoFailedEvent.add<&on_failed>();
	start_ads();
	run_to_habitat();
}

} // namespace

TEST_CASE("ads: the house video gives its reward only when it is watched to its end")
{
	GameFolder().play([] {
		start_game();
		for (int story = 1; story <= 4; ++story) {
			AdSystem::show_incent_video("incent_video");
			run_for(4.4);
			// After 4.4 seconds the video has not yet paid; the point comes with the rest of it,
			// one for each of the four rounds.
			CHECK(s_points == story - 1);
			watch_video();
			CHECK(s_points == story);
		}
		{
			const auto lock = game::UIManager::disable_input_scoped(); // as while the game awaits the result
			AdSystem::show_incent_video("incent_video");
			close_video_early();
		}

		AdSystem::show_incent_video("incent_video");
		run_for(1);
		// The key must close the video without also reaching the game behind it, where it could
		// open a popup.
		Player::tap(engine::Key::Escape);
		run_for(6);
		CHECK((!is_video_showing() && game::PopupManager::stack().empty()));

		set_ad_outcome(AdStep::RewardVideo, AdOutcome::Fails);
		AdSystem::show_incent_video("incent_video");
		watch_video();

		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Fails);
		AdSystem::show_incent_video("incent_video");
		run_for(0.1);
		// This is the total for the whole test: neither the videos closed early nor the one whose
		// reward failed counts as a failed ad. The points also stay at the 4 from the loop.
		CHECK(s_failures == 1);
		CHECK(s_points == 4);
		CHECK((!AdSystem::IsBusy() && !AdSystem::is_incent_video_active()));
	});
}

TEST_CASE("ads: each house offer pays once, even if the game is killed before the offerwall is closed")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_game();
		// Without a balance the game cannot learn of the completed offer, so the kill comes while
		// the 2 points are still with the network.
		set_ad_outcome(AdStep::GetBalance, AdOutcome::Hangs);
		AdSystem::show_offerwall("offerwall");
		run_for(0.1);
		CHECK(TapjoyAdapter::IsViewShowing());
		CHECK(complete_offers(1) == 2);
		CHECK(s_points == 0);
	});
	folder.play([] {
		start_game();
		CHECK(s_points == 2);
		// The first round completes the offers that are left, for 2 + 8 = 10 points in all. The
		// second finds none, so the total stays at 10.
		for (const int32_t points : {8, 0}) {
			AdSystem::show_offerwall("offerwall");
			CHECK(complete_offers(9) == points);
			CHECK(s_points == 10);
			CHECK_FALSE(TapjoyAdapter::IsViewShowing());
		}
	});
}

TEST_CASE("ads: the house banner is shown only on request, at the chosen edge, and reports touches")
{
	GameFolder().play([] {
		static int s_touches = 0;
		MetricsTap::install(+[](const MetricEventData& event) {
			s_touches += event.EventName == MetricsKeysAdSystem::EVENT_BANNER_PRESSED;
		});
		start_game();
		use_ad_profile(R"({"Banner": {"map": ["IronSource"]}})");
		AdSystem::set_banner_position(AdSystemBannerPosition::Top);
		REQUIRE(AdSystem::enable_banner("map"));
		// The handle does not keep the banner alive: it turns false once disabling has removed the
		// object, which the last check relies on.
		const auto banner = engine::Loop::current().root().in_children<platform::HouseBanner>();
		const auto touch_upper_edge = [] {
			run_for(0.1); // the banner is laid out
			Player::click({0, 600});
		};
		// The banner is enabled but not yet shown, so a touch where it will appear must not count.
		touch_upper_edge();
		CHECK(s_touches == 0);
		AdSystem::show_banner();
		touch_upper_edge();
		CHECK(s_touches == 1);
		AdSystem::next_banner();
		touch_upper_edge();
		CHECK(s_touches == 2);
		AdSystem::hide_banner();
		CHECK_FALSE((AdSystem::BannerActive() || banner->is_enabled()));
		AdSystem::disable_banner();
		run_for(0.1);
		CHECK_FALSE(banner);
	});
}

TEST_CASE("ads: the mediation network shows banners, offerwalls and quit ads, and quitting saves the game")
{
	GameFolder folder;
	folder.play_and_kill([] {
		static std::string s_touched;
		MetricsTap::install(+[](const MetricEventData& event) {
			using Keys = MetricsKeysAdSystem;
			if (event.EventName == Keys::EVENT_OFFERWALL_PRESSED) s_touched += "offer ";
			if (event.EventName == Keys::EVENT_INTERSTITIAL_PRESSED) s_touched += "card ";
		});
		start_game();
		const std::string provider = R"([{"Provider": "IronSource", "ProviderPlacementID": "house"}])";
		// The same provider list is spliced into the interstitial and the offerwall entries, so
		// both requests go to the mediation network.
		use_ad_profile(R"({"Interstitial": {"game_quit": )" + provider + R"(}, "Offerwall": {"wall": )" +
		               provider + R"(}, "Banner": {"map": ["IronSource"]}})");
		CHECK(AdSystem::enable_banner("map"));
		AdSystem::show_banner();
		const auto banner = engine::Loop::current().root().in_children<platform::HouseBanner>();
		CHECK(banner->is_enabled());

		AdSystem::show_offerwall("wall");
		CHECK_FALSE(banner->is_enabled());
		complete_offers(1);
		// Long enough for one of the account checks, which are at most 15 seconds apart, to find
		// the 2 points.
		run_for(16);
		CHECK(s_points == 2);

		// The test does not save this amount itself. The session is killed afterwards, so the next
		// one can find it only if quitting has saved the game.
		game::CurrencyManager::add_amount(game::CurrencyType::Premium, 4321,
		                                  game::CurrencySource::DailyReward);
		AdSystem::quit_game();
		// Longer than the five seconds that quitting waits for an ad to appear, yet within the 20
		// seconds in which its dismissal still quits the game.
		run_for(8);
		CHECK_FALSE(is_quitting());
		const auto card = engine::Loop::current().root().in_children<platform::HouseCard>();
		Player::click(*card->object().find("Picture"));
		CHECK(s_touched == "offer card ");
		close_interstitial();
		CHECK(is_quitting());
	});
	folder.play([] {
		run_to_habitat();
		CHECK(game::CurrencyManager::get_amount(game::CurrencyType::Premium) >= 4321);
	});
}
