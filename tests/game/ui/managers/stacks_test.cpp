// Screens and popups on top of each other, in the running game.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/motion/tween_values.h"
#include "engine/render/screen.h"
#include "engine/ui/panel.h"
#include "engine/ui/panel_depth.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/button.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/save/save_system.h"
#include "game/ui/base/popup_timed.h"
#include "game/ui/base/screen_stub.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_confirmation.h"
#include "game/ui/popups/popup_no_internet.h"
#include "tests/support/game_run.h"
#include "tests/support/player.h"
#include "tests/support/touch.h"

#include <doctest/doctest.h>

using namespace game;
using engine::Loop;

namespace {

std::string s_seen; // what happened, in order

void note(const std::string& what) { s_seen += what + " "; }
std::string seen() { return std::exchange(s_seen, {}); }

struct Watched : ScreenStub {
	COMPONENT(Watched, ScreenStub)
	void start_coroutines() override { note("started"); }
	void refresh() override { note("refreshed"); }
	void send_events_on_show() override
	{
		note("shown");
		ScreenStub::send_events_on_show();
	}
	void send_events_on_dismiss() override
	{
		note("gone");
		ScreenStub::send_events_on_dismiss();
	}
};

// A screen whose own routine dismisses it. The dismissal stops the routine.
struct Fleeting : ScreenStub {
	COMPONENT(Fleeting, ScreenStub)
	void start_coroutines() override { m_routine.start(this, leave()); }
	engine::Routine leave()
	{
		co_await engine::next_frame;
		dismiss(UISource::DebugMenu);
		note("leaving");
		co_await engine::next_frame;
		note("never");
	}
	engine::RoutineSlot m_routine;
};

struct Information : ScreenStub {
	COMPONENT(Information, ScreenStub)
};
struct Offer : ScreenStub {
	COMPONENT(Offer, ScreenStub)
};

struct Failing : ScreenStub {
	COMPONENT(Failing, ScreenStub)
	void on_show_start() override { throw std::runtime_error("nothing to show"); }
};

struct FailingPopup : PopupBase {
	COMPONENT(FailingPopup, PopupBase)
	void on_show_start() override
	{
		PopupBase::on_show_start();
		throw std::runtime_error("half shown");
	}
};

struct Brief : PopupTimed {
	COMPONENT(Brief, PopupTimed)
	Brief() { m_dismiss_delay = 2; }
};

struct Invalid : PopupBase {
	COMPONENT(Invalid, PopupBase)
	Invalid() { m_is_validated = false; }
};

template<class T> T& make()
{
	engine::SceneObject& object =
	    ScreenManager::Data()->object().add_child(std::string(T::CLASS_NAME), false);
	return object.add<T>();
}

void play_calm_game(const std::function<void()>& script)
{
	GameFolder folder;
	folder.play([&] {
		run_to_habitat();
		run_for(2);
		script();
	});
}

bool show_waiting(UISource)
{
	if (!std::exchange(PendingPopups::flag("PopupWelcomeBack"), false)) return false;
	note("waiting");
	return true;
}

std::string stacked_screens()
{
	std::string names;
	for (const auto& screen : ScreenManager::stack())
		names += screen->ClassName() + (screen->IsIdle() ? " " : "- ");
	return names;
}

void on_screen_show_listener(ScreenBase* screen) { note("+" + screen->ClassName()); }
void on_screen_dismiss_listener(ScreenBase* screen) { note("-" + screen->ClassName()); }

engine::UIPanel& dimmer() { return *UIManager::Data()->object().child("Dimmer")->get<engine::UIPanel>(); }

} // namespace

TEST_CASE("a screen is shown, covered, uncovered and dismissed, with its events in order")
{
	play_calm_game([] {
		Watched& piece = make<Watched>();
		piece.dismiss(UISource::Popup);
		piece.tombstone();
		CHECK_FALSE(piece.IsTransitioning());

		piece.show({UISource::DebugMenu});
		CHECK(piece.IsShowInProgress());
		CHECK(seen() == "");
		run_for(0.05);
		CHECK(seen() == "started shown refreshed ");
		CHECK(piece.IsIdle());
		piece.show({UISource::Popup}); // The piece is already shown.
		CHECK(seen() == "refreshed ");
		CHECK(piece.ShowSource() == UISource::DebugMenu);
		Main::on_main_midnight_updated_event(); // daily limits and rewards are new
		run_for(0.05);
		CHECK(seen() == "refreshed ");

		piece.tombstone();
		piece.resurrect(UISource::NavigateBackwards);
		CHECK(piece.IsTombstoned());
		piece.resurrect(UISource::ScreenManagerResurrect);
		CHECK(piece.ShowSource() == UISource::DebugMenu);
		piece.tombstone(); // while it returns
		CHECK(piece.IsShowInProgress());
		piece.dismiss(UISource::Popup);
		piece.dismiss(UISource::DebugMenu);
		run_for(0.05);
		CHECK(seen() == "gone ");
		CHECK_FALSE(piece.IsTombstoned());
		CHECK(piece.DismissSource() == UISource::Popup);

		piece.show({UISource::DebugMenu});
		piece.dismiss(UISource::Popup); // in the same frame
		run_for(0.05);
		CHECK(seen() == "gone ");
		CHECK_FALSE(piece.object().active_self());

		Fleeting& fleeting = make<Fleeting>();
		fleeting.show({UISource::DebugMenu});
		run_for(0.2);
		CHECK(seen() == "leaving ");
		CHECK_FALSE(fleeting.object().active_self());
	});
}

TEST_CASE("an input lock ends when its requester is inactive, and blocks the back key until then")
{
	play_calm_game([] {
		Watched& piece = make<Watched>();
		piece.show({UISource::DebugMenu});
		run_for(0.1);
		engine::SceneObject& requester = piece.object().add_child("requester");
		piece.disable_input(&requester);
		CHECK_FALSE(piece.navigate_backwards());
		UIManager::disable_input(&piece);
		CHECK(UIManager::IsInputLocked());
		requester.set_active(false);
		run_for(0.55); // Nothing checks the lock.
		CHECK(piece.NumDisableInputRequests() == 0);
		requester.set_active(true);
		piece.disable_input(&requester);
		requester.set_active(false);
		CHECK(piece.navigate_backwards()); // checks the lock
		run_for(0.1);
		CHECK_FALSE(UIManager::IsInputLocked());
	});
}

static engine::Routine hold_locks(Watched* piece, double seconds)
{
	const ScopedLock own = piece->disable_input_scoped();
	const ScopedLock global = UIManager::disable_input_scoped();
	co_await engine::after(seconds);
}

TEST_CASE("a scoped input lock blocks the back key, and ends when its routine ends or is stopped")
{
	play_calm_game([] {
		Watched& piece = make<Watched>();
		piece.show({UISource::DebugMenu});
		run_for(0.1);
		engine::RoutineHandle stopped = piece.start_routine(hold_locks(&piece, 100));
		piece.start_routine(hold_locks(&piece, 0.2));
		run_for(1);
		CHECK(piece.NumDisableInputRequests() == 1);
		CHECK_FALSE(piece.navigate_backwards());
		CHECK_FALSE(UIManager::navigate_backwards());
		stopped.stop();
		run_for(0.1);
		CHECK_FALSE(piece.IsInputDisabled());
		CHECK_FALSE(UIManager::IsInputLocked());

		const ScopedLock outlives_the_piece = piece.disable_input_scoped();
		piece.start_routine(hold_locks(&piece, 100));
		piece.object().destroy();
		run_for(0.1);
		CHECK_FALSE(UIManager::IsInputLocked());
	});
}

TEST_CASE("a dormant class can be instantiated only after it is registered")
{
	play_calm_game([] {
		const size_t listed = UITemplateManager::class_names().size();
		engine::SceneObject& parent = *UIManager::SceneObject();
		CHECK_FALSE(UITemplateManager::instantiate("WidgetRarity", parent));
		UITemplateManager::register_dormant("WidgetRarity");
		CHECK(UITemplateManager::instantiate("WidgetRarity", parent));
		CHECK(UITemplateManager::get_resource_id("WidgetRarity"));
		CHECK(UITemplateManager::class_names().size() == listed);
	});
}

TEST_CASE("a covered popup returns when the popup above it closes, and pending popups wait for both")
{
	play_calm_game([] {
		const auto is_active = [](std::string_view name) { return PopupManager::is_active(name); };
		PopupManager::show("PopupGenericMessage", {"Title", "Message", UISource::DebugMenu});
		run_for(0.5);
		CHECK(dimmer().alpha() == doctest::Approx(1));
		CHECK(dimmer().depth() == engine::PanelDepth::POPUPS.dimmer());
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		run_for(0.5);
		CHECK_FALSE(is_active("PopupGenericMessage"));
		const PendingPopups::Rule rule("PopupWelcomeBack", &show_waiting);
		PendingPopups::flag("PopupWelcomeBack") = true;
		PopupManager::queue_pending_popups(UISource::DebugMenu, 0.1);
		run_for(1);
		CHECK(PopupManager::stack().size() == 2);

		CHECK(UIManager::navigate_backwards());
		run_for(1.5);
		CHECK(is_active("PopupGenericMessage"));
		CHECK(PopupManager::get_active()->ShowSource() == UISource::DebugMenu);
		CHECK(seen() == "");
		CHECK(UIManager::navigate_backwards());
		run_for(0.1);
		CHECK(seen() == "waiting ");
		CHECK(PopupManager::stack().empty());
		run_for(0.5);
		CHECK(dimmer().alpha() == doctest::Approx(0));

		Invalid& invalid = make<Invalid>();
		invalid.show({UISource::DebugMenu});
		run_for(0.5);
		CHECK(invalid.DismissSource() == UISource::InvalidState);
		CHECK(UIManager::get_faded_request_count(BackdropType::Popup) == 0);

		Brief& brief = make<Brief>();
		brief.show({UISource::DebugMenu});
		run_for(1.9);
		CHECK(brief.IsIdle());
		run_for(0.2);
		CHECK(brief.DismissSource() == UISource::PopupTimedDimissDelay);
	});
}

TEST_CASE("a pending popup is tried again until the player is free, also when no event says so")
{
	play_calm_game([] {
		const PendingPopups::Rule rule("PopupWelcomeBack", &show_waiting);
		HUD::dismiss(UISource::DebugMenu);
		PendingPopups::flag("PopupWelcomeBack") = true;
		PopupManager::queue_pending_popups(UISource::DebugMenu, 0.1);
		run_for(1);
		CHECK(seen() == "");
		HUD::show(UISource::DebugMenu);
		run_for(3);
		CHECK(seen() == "waiting ");
	});
}

TEST_CASE("a popup can be shown again while it closes, and one that fails to open closes no other")
{
	play_calm_game([] {
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		run_for(0.5);
		PopupManager::dismiss_all();
		PopupManager::show<PopupNoInternet>({UISource::Popup});
		run_for(0.5);
		REQUIRE(PopupManager::is_active("PopupNoInternet"));
		CHECK(PopupManager::get_active()->ShowSource() == UISource::Popup);
		CHECK(PopupManager::stack().size() == 1);

		expect_report("half shown");
		make<FailingPopup>().show({UISource::DebugMenu});
		run_for(0.5);
		CHECK(PopupManager::is_active("PopupNoInternet"));
		CHECK(PopupManager::stack().size() == 1);
	});
}

TEST_CASE("the back key on the home screen asks before it quits")
{
	play_calm_game([] {
		Player::tap(engine::Key::Escape);
		run_for(0.5);
		REQUIRE(PopupManager::is_active("PopupQuitGame"));
		tap(PopupManager::get_active(), "on_quit_game_click");
		CHECK(PopupManager::get_active()->IsInputDisabled());
		run_for(0.5);
		CHECK(Loop::current().is_quitting());
	});
}

TEST_CASE("a confirmation calls back once, after it has closed")
{
	play_calm_game([] {
		const engine::Callback yes = [] { note(PopupManager::stack().empty() ? "yes" : "early"); };
		const engine::Callback no = [] { note("no"); };
		const auto ask = [&] {
			PopupManager::show<PopupConfirmation>({"Title", "Question", yes, no, UISource::DebugMenu});
			run_for(0.5);
			return PopupManager::get<PopupConfirmation>();
		};
		PopupConfirmation* popup = ask();
		REQUIRE(popup);
		popup->on_confirm_click();
		CHECK(seen() == "");
		run_for(0.1);
		CHECK(seen() == "yes ");
		ask()->on_decline_click();
		CHECK(seen() == "no ");
		run_for(0.5);
		ask()->navigate_backwards();
		CHECK(popup->DismissSource() == UISource::NavigateBackwards);
		run_for(0.5);
		CHECK(seen() == "no ");

		const engine::Callback insist = [&] {
			PopupManager::show<PopupConfirmation>({"Title", "Really?", yes, no, UISource::DebugMenu});
		};
		for (const bool is_clicked : {true, false}) { // The callback of "no" asks again.
			PopupManager::show<PopupConfirmation>({"Title", "Question", yes, insist, UISource::DebugMenu});
			run_for(0.5);
			if (is_clicked)
				popup->on_decline_click();
			else
				popup->navigate_backwards();
			run_for(0.5);
			CHECK(popup->IsIdle());
			popup->on_confirm_click();
			run_for(0.5);
			CHECK(seen() == "yes ");
		}
	});
}

TEST_CASE("popups are answered by touch and by the back key, but not by a touch beside them")
{
	play_calm_game([] {
		PopupManager::show<PopupConfirmation>(
		    {"Title", "Question", engine::Callback([] { note("yes"); }), UISource::DebugMenu});
		run_for(0.5);
		Player::click({0, 600}); // beside the popup
		run_for(0.5);
		CHECK(PopupManager::is_active("PopupConfirmation"));
		tap(PopupManager::get_active(), "on_confirm_click", 0.5);
		CHECK(seen() == "yes ");
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		run_for(0.5);
		tap(PopupManager::get_active(), "on_dismiss_click", 0.5);
		CHECK(PopupManager::stack().empty());
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		run_for(0.5);
		Player::tap(engine::Key::Escape);
		run_for(0.5);
		CHECK(PopupManager::stack().empty());
	});
}

TEST_CASE("screens cover and uncover each other, and the home screen returns when no other is left")
{
	play_calm_game([] {
		const std::string home(ScreenManager::home_screen());
		ScreenManager::go_back_to(home, {UISource::DebugMenu});
		run_for(1);
		CHECK(ScreenManager::is_idle(home));
		Watched& information = make<Watched>();
		information.show({UISource::DebugMenu});
		run_for(1);
		CHECK_FALSE(ScreenManager::is_active(home));
		CHECK(ScreenManager::is_on_stack(home));
		CHECK(ScreenManager::navigate_backwards());
		run_for(1);
		CHECK(ScreenManager::is_idle(home));
		CHECK(ScreenManager::stack().size() == 1);

		information.show({UISource::DebugMenu});
		run_for(0.5);
		ScreenManager::show(home, {UISource::DebugMenu}); // A core screen closes the screens that it covers.
		run_for(0.5);
		CHECK(ScreenManager::stack().size() == 1);
		CHECK_FALSE(information.IsTombstoned());

		ScreenManager::get_active()->dismiss(UISource::DebugMenu); // the last screen
		run_for(0.5);
		CHECK(ScreenManager::is_idle(home));

		information.show({UISource::DebugMenu});
		run_for(0.5);
		ScreenManager::go_back_to(home, {UISource::DebugMenu}, [] { note("back"); });
		run_for(0.5);
		CHECK(seen().ends_with("back "));
		CHECK(ScreenManager::is_idle(home));

		ScreenBase::on_screen_show_event.add<&on_screen_show_listener>();
		ScreenBase::on_screen_dismiss_event.add<&on_screen_dismiss_listener>();
		make<Information>().show({UISource::DebugMenu});
		run_for(0.5);
		make<Offer>().show({UISource::DebugMenu});
		run_for(0.5);
		CHECK(stacked_screens() == home + "- Information- Offer ");
		CHECK(seen() == "+Information +Offer ");
		CHECK(ScreenManager::navigate_backwards());
		run_for(1);
		CHECK(stacked_screens() == home + "- Information ");
		CHECK(seen() == "-Offer +Information ");
		CHECK(ScreenManager::navigate_backwards());
		run_for(1);
		CHECK(stacked_screens() == home + " ");
		CHECK(seen() == "-Information +" + home + " ");

		expect_report("nothing to show");
		make<Failing>().show({UISource::DebugMenu});
		run_for(1);
		CHECK(ScreenManager::is_idle(home));
		ScreenManager::show("ScreenThatIsNotBuilt", {UISource::DebugMenu});
		run_for(1);
		CHECK_FALSE(ScreenManager::IsInstantiating());
		CHECK(ScreenManager::is_idle(home));
	});
}

TEST_CASE("a screen can close and open in one frame, and going back stops at a locked screen")
{
	play_calm_game([] {
		Information& screen = make<Information>();
		screen.show({UISource::DebugMenu});
		run_for(0.5);
		screen.dismiss(UISource::DebugMenu);
		screen.show({UISource::DebugMenu});
		run_for(0.5);
		CHECK_FALSE(ScreenManager::is_any_transitioning());
		CHECK(ScreenManager::is_any_idle<Offer, Information>());
		CHECK_FALSE(ScreenManager::is_any_busy<Offer, Information>());
		CHECK(ScreenManager::is_active<ScreenStub>());
		CHECK_FALSE(ScreenManager::is_active("ScreenStub")); // by name, only the exact class

		screen.disable_input(&screen);
		ScreenManager::go_back_to(ScreenManager::home_screen(), {UISource::DebugMenu}, [] { note("back"); });
		run_for(0.5);
		CHECK(seen() == "back ");
		CHECK(screen.IsIdle());
	});
}

TEST_CASE("a covered popup returns however the one above it closes, and nothing behind it can be clicked")
{
	play_calm_game([] {
		const auto make_screen = [] { ScreenManager::show("ScreenThatIsNotBuilt", {UISource::DebugMenu}); };
		const std::function<void()> ways[] = {[] { PopupManager::dismiss_active(); },
		                                      [&] {
			                                      make_screen();
			                                      PopupManager::get_active()->dismiss(UISource::DebugMenu);
		                                      }};
		PopupManager::show("PopupGenericMessage", {"Title", "Message", UISource::DebugMenu});
		for (const auto& close : ways) {
			PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
			run_for(0.5);
			close();
			run_for(1);
			REQUIRE(PopupManager::is_active("PopupGenericMessage"));
			CHECK_FALSE(PopupManager::is_any_transitioning());
			CHECK(UIManager::get_faded_request_count() == 1);
			CHECK(dimmer().depth() == UIManager::get_depth(BackdropType::Popup));
		}
		make_screen();
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		run_for(0.5);
		CHECK(SaveSystem::get_int("Statistics::NumPurchaseCandy") == 0);
	});
}

// Draws the game as it is now. Returns the pixels of a column through the middle of the view. A test must use
// one screen throughout, because the pictures that hidden pieces leave are made for the screen of their last
// frame.
static std::vector<uint32_t> middle_of_frame(engine::Screen& screen)
{
	Loop::current().root().in_children<engine::UIRoot>()->draw_frame(screen);
	std::vector<uint32_t> pixels;
	for (int y = 30; y < 100; ++y) pixels.push_back(screen.pixel(36, y));
	return pixels;
}

TEST_CASE("a popup that covers another leaves no frame without a card")
{
	play_calm_game([] {
		engine::Screen screen(72, 128);
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		const auto dimmed_game = middle_of_frame(screen);
		run_for(0.5);
		const auto card = middle_of_frame(screen);
		REQUIRE(card != dimmed_game);
		PopupManager::show("PopupGenericMessage", {"Title", "Message", UISource::DebugMenu});
		CHECK(middle_of_frame(screen) == card);
	});
}

TEST_CASE("what is hidden leaves its own last picture, not one of an earlier visit or screen")
{
	play_calm_game([] {
		engine::Screen screen(72, 128);
		open<PopupNoInternet>();
		middle_of_frame(screen);
		PopupManager::dismiss_all();
		ScreenManager::show<ScreenMenu>({UISource::DebugMenu});
		run_for(1);
		const auto menu = middle_of_frame(screen);
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		PopupManager::show("PopupGenericMessage", {"Title", "Message", UISource::DebugMenu});
		CHECK(middle_of_frame(screen) == menu);
		PopupManager::dismiss_all();
		run_for(1);

		ScreenManager::show<ScreenSettings>({UISource::DebugMenu});
		run_for(0.3); // The menu's picture is still there, beneath.
		const auto settings = middle_of_frame(screen);
		ScreenManager::go_back_to<ScreenMap>({UISource::DebugMenu});
		run_until([&] { return !ScreenManager::is_active<ScreenSettings>(); });
		Player::step();
		CHECK(middle_of_frame(screen) == settings);
	});
}

TEST_CASE("a confirmation shown just after another was confirmed does not cancel the first answer")
{
	play_calm_game([] {
		const auto ask = [](std::string name) {
			PopupManager::show<PopupConfirmation>(
			    {"Title", "Question", engine::Callback([name] { note(name); }), UISource::DebugMenu});
		};
		ask("first");
		run_for(0.5);
		PopupManager::get<PopupConfirmation>()->on_confirm_click();
		ask("second");
		run_for(0.5);
		CHECK(seen() == "first ");
		PopupManager::get<PopupConfirmation>()->on_confirm_click();
		run_for(0.5);
		CHECK(seen() == "second ");
	});
}

TEST_CASE("a shake stays within its range and returns its target to its place")
{
	play_calm_game([] {
		engine::SceneObject& target = Loop::current().root().add_child("Shaken");
		engine::find_field(*UIManager::Data(), "shake_target").as<engine::Ref<engine::SceneObject>>() =
		    &target;
		for (int shakes = 0; shakes < 2; ++shakes) { // the second replaces the first
			UIManager::shake(50, 0.5f);
			run_for(0.25);
			CHECK((target.position().length() > 0 && target.position().length() < 1.5f));
		}
		run_for(1);
		CHECK(target.position() == engine::Vec3{});
	});
}

TEST_CASE("every screen and popup can be opened, closed and opened again")
{
	play_calm_game([] {
		for (const std::string_view name : UITemplateManager::class_names()) {
			const bool is_popup = name.starts_with("Popup"), is_screen = name.starts_with("Screen");
			if (!is_popup && !is_screen) continue;
			INFO(name);
			for (int time = 0; time < 2; ++time) {
				const Arguments arguments{"Title", "Message", UISource::DebugMenu};
				is_popup ? PopupManager::show(name, arguments) : ScreenManager::show(name, arguments);
				run_until([] { return !ScreenManager::IsInstantiating(); }); // some load on another thread
				run_for(1);
				if (is_popup && PopupManager::stack().empty()) break; // The popup had nothing to show.
				if (is_screen && ScreenManager::instantiate(name)->DismissSource() == UISource::NullReference)
					break;
				CHECK((is_popup ? PopupManager::is_active(name) : ScreenManager::is_active(name)));
				if (is_popup)
					PopupManager::dismiss_active();
				else
					ScreenManager::get_active()->dismiss(UISource::DebugMenu);
				run_for(1);
			}
		}
	});
}

TEST_CASE("the list of template classes names every screen and popup that has a template")
{
	for (const std::string_view name : UITemplateManager::class_names()) {
		if (name == "DebugMenu") continue; // only a name
		INFO(name);
		CHECK(engine::ClassRegistry::find(name));
		CHECK(UITemplateManager::has_template(name));
		CHECK(UITemplateManager::instantiate(name, Loop::current().root()));
	}
	for (const char* const dormant : {"PopupAnimalProductAvailable",
	                                  "PopupCurrencyPremiumSale",
	                                  "PopupCurrencyPremiumSubscriptionCollect",
	                                  "PopupCurrencyPremiumSubscriptionOffer",
	                                  "PopupProductCoupon",
	                                  "PopupProfitBoostProduct",
	                                  "PopupPurchaseFailed",
	                                  "PopupNewContent",
	                                  "PopupVideoEventState",
	                                  "PopupVideoIncent",
	                                  "PopupCloudSaveConfirmation",
	                                  "PopupCloudSaveRestore",
	                                  "PopupCloudSaveRestoreComplete",
	                                  "PopupCloudSaveRestoreConfirmation",
	                                  "PopupVideoVIP",
	                                  "PopupAnimalFestival",
	                                  "PopupFestivalVideo",
	                                  "PopupVersionAvailable",
	                                  "PopupNotEnoughRewardKey",
	                                  "PopupRewardKey",
	                                  "PopupCurrencyPremiumRefund",
	                                  "PopupProfitBoost",
	                                  "PopupProfitBoostUpgrades",
	                                  "ScreenVIP",
	                                  "ScreenTournamentLauncher",
	                                  "ScreenTournamentLeaderboard",
	                                  "ScreenTournamentRewards",
	                                  "PopupAnimalTournament",
	                                  "PopupTournamentLogin",
	                                  "PopupTournamentState",
	                                  "PopupTournamentUserName",
	                                  "ScreenFacebookInbox",
	                                  "ScreenFacebookRequest",
	                                  "PopupFacebookConnected",
	                                  "PopupFacebookConnecting",
	                                  "PopupFacebookDisconnected",
	                                  "PopupFacebookInfo",
	                                  "PopupFacebookInfoCloudSave",
	                                  "PopupFacebookInvite",
	                                  "PopupFacebookLimitReached",
	                                  "PopupFacebookNoRequests",
	                                  "ScreenAchievements",
	                                  "PopupNotificationsReminder",
	                                  "PopupNotificationsEnabled",
	                                  "PopupNotificationsDeclined",
	                                  "PopupNotificationRewardCurrencyPremium"}) {
		CHECK_FALSE(UITemplateManager::has_template(dormant));
		UITemplateManager::register_dormant(dormant);
	}
	for (const char* const kind : {UIBase::CLASS_NAME_POPUP, UIBase::CLASS_NAME_SCREEN})
		for (const engine::ClassEntry* const entry : engine::ClassRegistry::derived_from(kind)) {
			INFO(entry->name,
			     " has a template but is not registered. Add it to the list in "
			     "ui_template_manager.cpp if it is to ship, otherwise to the dormant classes above.");
			CHECK(UITemplateManager::has_template(entry->name) == engine::Templates::exists(entry->name));
		}
	CHECK_FALSE(UITemplateManager::has_template("UILabel"));
	CHECK(UITemplateManager::instantiate("UILabel", Loop::current().root()) == nullptr);
}

TEST_CASE("the number format is saved, and an unknown language is ignored")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		CHECK(UIManager::Language() == "English");
		UIManager::set_Language("Elvish");
		CHECK(UIManager::Language() == "English");
		UIManager::set_NumberFormat(NumberFormat::Scientific);
		Main::save();
		run_for(1);
	});
	folder.play([] {
		run_to_habitat();
		CHECK(UIManager::NumberFormat() == NumberFormat::Scientific);
	});
}

TEST_CASE("the screen's size gives the nearest aspect ratio")
{
	const struct {
		float width, height;
		AspectRatio ratio;
	} cases[] = {{1080, 1440, AspectRatio::Ratio_3_4},
	             {1080, 1452, AspectRatio::Ratio_3_4},
	             {1080, 1920, AspectRatio::Ratio_9_16},
	             {1080, 2160, AspectRatio::Ratio_9_18},
	             {1080, 2200, AspectRatio::Ratio_9_18}};
	for (const auto& c : cases) CHECK(UIManager::get_aspect_ratio(c.width, c.height) == c.ratio);
}
