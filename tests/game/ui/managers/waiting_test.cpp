// Videos, purchases and web pages, for which the interface waits.
#include "engine/core/loop.h"
#include "framework/iap/iap_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_meta_data.h"
#include "game/ui/base/screen_stub.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "platform/device_utilities/web_pages.h"
#include "tests/support/ads.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

struct Viewer : ScreenStub {
	COMPONENT(Viewer, ScreenStub)
	bool on_incent_complete(game::IncentType type, int32_t points) override
	{
		answers.emplace_back(type, points);
		return is_handled;
	}
	std::vector<std::pair<game::IncentType, int32_t>> answers;
	bool is_handled = false;
};

using Answers = std::vector<std::pair<IncentType, int32_t>>;

Viewer& open_viewer()
{
	engine::SceneObject& object = ScreenManager::Data()->object().add_child("Viewer", false);
	Viewer& player = object.add<Viewer>();
	player.show({UISource::DebugMenu});
	run_for(1);
	return player;
}

void come_back_after(double seconds)
{
	run_for(seconds);
	Main::on_main_unpause_event();
}

} // namespace

TEST_CASE("a requested video is answered at most once, whatever the ad service does")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		Viewer& player = open_viewer();
		UIManager::show_incent(&player, IncentType::VideoShop); // without a network
		CHECK(player.answers == Answers{{IncentType(0), 0}});
		CHECK(PopupManager::is_active("PopupNoInternet"));
		CHECK_FALSE(UIManager::IsIncentPending());

		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Hangs);
		start_ads();
		player.answers.clear();
		bool& is_not_ready = PendingPopups::flag("PopupVideoNotReady");

		UIManager::show_incent(&player, IncentType::VideoShop); // The ad service does not answer.
		run_for(14.9);
		CHECK(UIManager::IsIncentPending());
		run_for(0.2);
		CHECK_FALSE(UIManager::IsIncentPending());
		run_until([] { return PopupManager::is_active("PopupVideoNotReady"); }, 2);
		CHECK(player.answers.empty());

		UIManager::show_incent(&player, IncentType::VideoShop); // The video is shown, and then fails.
		CHECK_FALSE(is_not_ready);
		run_for(1);
		IncentivizeManager::on_incent_displayed_event(IncentType::VideoShop);
		CHECK_FALSE(UIManager::IsIncentPending());
		come_back_after(20);
		run_for(3);
		CHECK(player.answers.empty());
		IncentivizeManager::on_incent_failed_event(IncentType::VideoShop);
		CHECK(player.answers == Answers{{IncentType::VideoShop, 0}});
		CHECK(is_not_ready);
		player.answers.clear();

		UIManager::show_incent(&player, IncentType::VideoShop); // The player watches the video to its end.
		run_for(1);
		IncentivizeManager::on_incent_complete_event(IncentType::VideoShop, 3);
		IncentivizeManager::on_incent_complete_event(IncentType::VideoShop, 3);
		CHECK(player.answers == Answers{{IncentType::VideoShop, 3}});
		player.answers.clear();

		const auto minimise_for = [](double seconds) {
			engine::Loop& loop = engine::Loop::current();
			loop.pause(true);
			loop.skip(seconds);
			loop.pause(false);
			run_for(2.5);
		};
		run_until([] { return !hadrix::AdSystem::IsBusy(); });
		// The ad service does not answer, and the player leaves the game meanwhile.
		UIManager::show_incent(&player, IncentType::VideoShop);
		run_for(1);
		minimise_for(10);
		CHECK(player.answers.empty());
		minimise_for(10);
		minimise_for(20);
		CHECK(player.answers == Answers{{IncentType::Video, 1}});
		CHECK_FALSE(UIManager::IsIncentPending());
	});
}

TEST_CASE("a purchase without an answer unlocks its screen, and a link opens no page without a network")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		Viewer& player = open_viewer();
		const hadrix::IAPOffer offer{"Gems", "gems"};
		UIManager::listen_for_purchase(std::make_shared<ProductMetaData>(nullptr, UISource::DebugMenu),
		                               &player);
		hadrix::IAPManager::on_purchase_initiated_event({&offer});
		CHECK(UIManager::IsPurchasePending());
		CHECK(player.IsInputDisabled());
		run_for(15.1);
		CHECK_FALSE(UIManager::IsPurchasePending());
		CHECK_FALSE(player.IsInputDisabled());

		UIManager::open_url("https://example.org/first");
		UIManager::open_url("https://example.org/second");
		run_for(0.1);
		CHECK(PopupManager::is_active("PopupNoInternet"));
		CHECK(platform::s_last_web_page.empty());
	});
}
