/*
 * Drives the inbox and request screens as a player would: they are opened through the popup that
 * offers keys, rows are ticked, the button is pressed and the closing is timed. What the scripted
 * module recorded is then compared with the ticks, the balance and the friends still available. A
 * small helper opens a screen and gives access to its rows and entries, and both screens share it.
 * The last two cases need neither screen and populate single widgets directly.
 */
#include "engine/content/templates.h"
#include "engine/ui/texture.h"
#include "engine/ui/touch/toggle.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/ui/popups/popup_not_enough_reward_key.h"
#include "game/social/facebook_exchange_data.h"
#include "game/social/ui/facebook_friend_layout.h"
#include "game/social/ui/popup_facebook_limit_reached.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/social/ui/screen_facebook_request.h"
#include "game/social/ui/widget_facebook_friend.h"
#include "game/social/ui/widget_scrollable_facebook.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/social/facebook_fixture.h"
#include "tests/support/touch.h"

using namespace facebook_test;

namespace {

// Finds hidden parts as well, so a test can check that a part is inactive. A missing name throws
// instead of returning null, and the first match wins.
engine::SceneObject& part(engine::Component& piece, const std::string& name)
{
	for (engine::UIWidget* const widget : piece.object().all_in_children<engine::UIWidget>())
		if (widget->object().name == name) return widget->object();
	throw std::runtime_error("no part is named " + name);
}

// Touches a button of the popup that offers ways to get keys.
void click_for_keys(const char* action)
{
	UITemplateManager::register_dormant<PopupNotEnoughRewardKey>();
	PopupManager::show<PopupNotEnoughRewardKey>({UISource::DebugMenu});
	tap(wait_for<PopupNotEnoughRewardKey>(), action);
}

// Holds plain pointers to the live screen and its scroll layout. They are still used after the
// screen has closed, since closing deactivates the object and keeps it.
template<class T> struct Screen {
	explicit Screen(const char* opening_action)
	{
		click_for_keys(opening_action);
		// An idle screen has finished opening, and the half second after that lets it settle
		// before rows are read or clicked.
		run_until([] { return ScreenManager::is_idle(T::CLASS_NAME); }, 5);
		run_for(0.5);
		self = ScreenManager::get<T>();
		layout = self->object().template in_children<ScrollViewLayout>().get();
	}
	// Usable only while the entry has a widget. Rows are recycled, so an entry that is scrolled
	// out of view has none and must be read through entry() instead.
	WidgetScrollableFacebook& row(int32_t index) const
	{
		return dynamic_cast<WidgetScrollableFacebook&>(*layout->get_widget(index));
	}
	FacebookExchangeData& entry(size_t index) const
	{
		return dynamic_cast<FacebookExchangeData&>(*layout->Data().at(index));
	}
	engine::SceneObject& select_all() const { return part(*self, "toggle_select_all"); }
	bool is_all_ticked() const
	{
		// The toggle has three states. A mixed selection is not equal to true and so counts as not
		// all ticked.
		return select_all().template get<engine::UIToggleTriState>()->State() == true;
	}
	bool can_send() const { return send_button().IsAvailable(); }
	WidgetButton& send_button() const
	{
		return *part(*self, "widget_button_accept").template get<WidgetButton>();
	}
	void send() const { Player::click(send_button().object()); }
	// Returns the seconds until the screen has closed.
	double await_close() const
	{
		// Measured in game time, from the call and not from the click on the button.
		const double start = Main::CurrentTime();
		run_until([this] { return !self->object().active_self(); });
		return Main::CurrentTime() - start;
	}

	T* self;
	ScrollViewLayout* layout;
};

struct Inbox : Screen<ScreenFacebookInbox> {
	Inbox() : Screen("on_facebook_inbox_click") {}
};
struct Asking : Screen<ScreenFacebookRequest> {
	Asking() : Screen("on_facebook_request_click") {}
};

// Gives the number of recipients of each sent request of one type, in sending order, so a test
// sees both the total and the split.
std::vector<size_t> chunk_sizes(const Module& module, const std::string& type)
{
	std::vector<size_t> sizes;
	for (const Module::AppRequest& sent : module.sent_requests)
		if (sent.data.find("AppRequestType")->text() == type) sizes.push_back(sent.friend_ids.size());
	return sizes;
}

int32_t s_num_accepted = 0;
void count_accepted(int32_t count) { s_num_accepted = count; }

} // namespace

TEST_CASE("the Facebook inbox takes the ticked gifts and answers the ticked requests of 120 friends")
{
	GameFolder().play([] {
		Module& module = start_with_friends(120);
		// Even friends send gifts and odd friends ask for keys, 60 of each. Row 0 is therefore a
		// gift and row 1 a request.
		for (int32_t i = 0; i < 120; ++i) module.receive_request(i, i % 2 == 0 ? GIFT : ASK);
		Player::step(2);
		ScreenFacebookInbox::on_facebook_requests_accepted_event.add<&count_accepted>();
		const Inbox inbox;
		REQUIRE(inbox.layout->Data().size() == 120);
		CHECK_FALSE((inbox.can_send() || inbox.is_all_ticked()));
		CHECK(shows(&inbox.row(0), "Mara Holt sent you keys!"));
		CHECK(part(inbox.row(0), "display_accept").active_self());
		CHECK(part(inbox.row(1), "display_send").active_self());
		CHECK(part(inbox.row(1), "texture_portrait_friend").get<engine::UITexture>()->texture_name() ==
		      "penguin");
		CHECK(FlyoffManager::get_widget(CurrencyType::RewardKey) == inbox.self->WidgetRewardKey());

		Player::click(inbox.select_all());
		CHECK((inbox.can_send() && inbox.row(3).IsSelected()));
		// Unticks one gift and one request, which leaves 59 of each. The button stays usable, but
		// the toggle for all no longer reads as ticked.
		Player::click(inbox.row(0).object());
		Player::click(inbox.row(1).object());
		CHECK((inbox.can_send() && !inbox.is_all_ticked()));

		// Recycled rows show their own entries' ticks, and dragging ticks nothing.
		for (int32_t i = 0; i < 3; ++i) Player::drag({0, -250}, {0, 200});
		run_for(2);
		// Proves that the drags moved the two unticked entries out of view. Every row that is left
		// must then be ticked.
		REQUIRE_FALSE(inbox.layout->get_widget(1));
		for (const auto& row : inbox.layout->Rows())
			CHECK(dynamic_cast<WidgetScrollableFacebook&>(*row).IsSelected());

		inbox.send();
		// The two unticked entries leave the list at once, and only the 118 accepted ones stay.
		// The others come back when the inbox is opened again.
		CHECK((s_num_accepted == 118 && inbox.layout->Data().size() == 118));
		// Once the keys are granted, neither the button, the back key nor the navigation may interrupt.
		run_until([] { return balance(CurrencyType::RewardKey) > 0; }, 2);
		CHECK(module.accepted_request_ids.size() == 59); // Quitting now would leave no gift to accept again.
		// Pressing the button again must not send twice, which the exact balance and chunk sizes
		// below would reveal.
		inbox.send();
		Player::tap(engine::Key::Escape);
		for (const float x : {-288.f, -144.f, 288.f}) Player::click({x, -570});
		CHECK(FlyoffManager::is_active(CurrencyType::RewardKey, FlyoffDepth::UI));
		inbox.await_close();

		CHECK(inbox.self->DismissSource() == UISource::ScreenFacebookInboxButtonAccept);
		CHECK(balance(CurrencyType::RewardKey) == 59 * 5);
		// The 59 requests are answered in chunks of at most 49, so 49 and 10. The first recipient
		// is friend 3, because friend 1 was unticked.
		CHECK(chunk_sizes(module, GIFT) == std::vector<size_t>{49, 10});
		CHECK(module.sent_requests.at(0).friend_ids.at(0) == Module::friend_id(3));
		CHECK(module.sent_requests.at(0).message == "Robin Ashby sent you keys!");
		// The 59 gifts were accepted before the keys were granted, and the 59 answered requests
		// have followed by the time the screen closes.
		CHECK(module.accepted_request_ids.size() == 118);

		run_for(1);
		const Inbox again;
		CHECK(again.layout->Data().size() == 2);
		Player::click(again.row(0).object());
		CHECK(again.can_send());
	});
}

TEST_CASE("the Facebook inbox takes requests for other currencies without paying, and shows when it is empty")
{
	GameFolder().play([] {
		Module& module = start_with_friends(2);
		// A gift of gems is accepted but pays nothing. The request for treats is still answered
		// with a gift of the same currency.
		module.receive_request(0, "AgreementPremium");
		module.receive_request(1, "Treat");
		Player::step(2);
		const double before = gems();
		const Inbox inbox;
		Player::click(inbox.select_all());
		inbox.send();
		inbox.await_close();
		CHECK(gems() == before);
		CHECK(chunk_sizes(module, "AgreementTreat") == std::vector<size_t>{1});

		ScreenManager::show<ScreenFacebookInbox>({UISource::DebugMenu});
		run_for(1);
		CHECK((part(*inbox.self, "label_empty").active_self() && !inbox.select_all().active_self()));
		// With nothing to accept, the handler must return without locking the input, or the player
		// could not leave the empty screen.
		inbox.self->on_accept_click();
		CHECK_FALSE(inbox.self->IsInputDisabled());
	});
}

TEST_CASE("the Facebook request screen asks 120 friends in chunks, and then the limit is reached")
{
	GameFolder().play([] {
		start_online();
		Module& module = Module::install();
		module.add_friends(120);
		// Must be set before the login, which loads the friends' data. The other friends have
		// none, so they sort behind this one and start unticked.
		module.friends[77].user_data = {
		    {"LastPlayedTime", hadrix::DateTimeUtilities::get_timestamp_from_epoch_double(Main::Date())}};
		log_in();
		const Asking asking;
		CHECK(asking.entry(0).Friend->Id == Module::friend_id(77)); // played today: first, and ticked
		CHECK((asking.row(0).IsSelected() && !asking.row(1).IsSelected() && asking.can_send()));

		// One tick already exists, and the toggle turns that mixed state into all ticked. Without
		// row 1 there are 119 friends: 49 + 49 + 21.
		Player::click(asking.select_all());
		Player::click(asking.row(1).object());
		asking.send();
		CHECK(asking.await_close() < 4);
		CHECK(asking.self->DismissSource() == UISource::ScreenFacebookRequestCoroutine);
		CHECK(chunk_sizes(module, ASK) == std::vector<size_t>{49, 49, 21});
		CHECK(module.sent_requests.at(0).title == "Tallowick");
		CHECK(module.sent_requests.at(0).message == "Robin Ashby would like some keys from you.");
		CHECK(FacebookRewardManager::get_available_friends(ASK).size() == 1);

		run_for(1);
		// With the limit reached, the same button must lead to the limit popup and not to the
		// request screen.
		click_for_keys("on_facebook_request_click");
		auto* const limit = wait_for<PopupFacebookLimitReached>();
		CHECK((part(*limit, "display_max_request").active_self() &&
		       !part(*limit, "display_max_invite").active_self()));
		CHECK_FALSE(shows(limit, "-"));
	});
}

TEST_CASE("the Facebook request screen closes when its sends fail or stay unanswered")
{
	const struct {
		const char* name;
		int32_t num_friends;
		void (*break_module)(Module&);
		// The expected time from sending to closing, met within half a second. With 1000 friends
		// there are 21 chunks of up to 49, and sending them takes longer than the 16 seconds after
		// which an unanswered screen closes.
		double seconds;
	} cases[] = {
	    {"fails during the call", 3, [](Module&) { Module::set_instance(nullptr); }, 1},
	    {"fails later", 3, [](Module& module) { module.error = "Refused"; }, 1},
	    {"never answers", 3, [](Module& module) { module.is_silent = true; }, 16},
	    {"sending outlasts the time-out", 1000, [](Module& module) { module.is_silent = true; }, 33},
	};
	for (const auto& row : cases)
		GameFolder().play([&] {
			INFO(std::string(row.name));
			Module& module = start_with_friends(row.num_friends);
			const Asking asking;
			// The module is broken only after the screen has opened, because loading the friends
			// needs a working one.
			row.break_module(module);
			Player::click(asking.select_all());
			asking.send();
			CHECK(std::abs(asking.await_close() - row.seconds) < 0.5);
			// Sends that were not confirmed must not count towards the daily limit.
			CHECK(FacebookRewardManager::get_num_requests_sent(ASK) == 0);
		});
}

TEST_CASE("a Facebook gift is marked as a bonus while the perk for keys is active")
{
	GameFolder folder;
	festival::make_veteran(folder);
	folder.play([] {
		festival::start_on(43); // a festival whose perk has no conditions
		run_to_habitat();
		const auto request = std::make_shared<hadrix::QVFacebookRequest>(nullptr);
		request->RequestType = GIFT;
		auto& row =
		    *engine::Templates::instantiate(WidgetScrollableFacebook::CLASS_NAME, *UIManager::SceneObject())
		         .get<WidgetScrollableFacebook>();
		REQUIRE(FestivalManager::ActivePerk());
		// Overwrites the type of the running perk in place. This has to happen before populate(),
		// which chooses the part to show.
		engine::find_field(*FestivalManager::ActivePerk(), "perk_type").as<PerkType>() =
		    PerkType::FacebookRewardKey;
		row.populate(std::make_shared<FacebookExchangeData>(request));
		CHECK(part(row, "display_accept_perk_reward_key").active_self());
		CHECK_FALSE(part(row, "display_accept").active_self());
	});
}

TEST_CASE("a Facebook friend widget shows the picture once it has loaded")
{
	GameFolder().play([] {
		start_with_friends(1);
		engine::SceneObject& list = UIManager::SceneObject()->add_child("friends");
		auto& layout = list.add<FacebookFriendLayout>();
		// Creating the widget below the list is enough for the layout to pick it up, with no call
		// to add it.
		engine::Templates::instantiate(WidgetFacebookFriend::CLASS_NAME, list);
		REQUIRE(layout.Widgets().size() == 1);
		WidgetFacebookFriend& widget = *layout.Widgets()[0];
		const auto picture = widget.object().in_children<engine::UITexture>();

		widget.populate(QVFacebookManager::Friends()[0], 12500);
		// The placeholder shows until the picture has loaded, which takes the two steps below.
		CHECK((shows(&widget, "12,500") && picture->texture_name() == "friend_unknown"));
		Player::step(2);
		CHECK(picture->texture_name() == "lion");

		widget.object().destroy();
		// The layout drops the destroyed widget by itself, given one step. The reference to the
		// widget must not be used from here on.
		Player::step();
		CHECK(layout.Widgets().empty());
	});
}
