// When the toaster shows which toast.
#include "engine/content/templates.h"
#include "engine/render/view.h"
#include "engine/ui/touch/late_taps.h"
#include "engine/ui/widget.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/toasts/toast_message.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

using namespace hud_test;
using enum ToastSide;

namespace {

struct Notice : ToastBase {
	COMPONENT(Notice, ToastBase)
	std::string SaveKeyTimeDismissed() const override { return object().name + "::TimeDismissed"; }
	bool is_relevant() override { return has_news; }
	bool has_news = true;
};

Toaster& toaster() { return *HUD::Toaster(); }
Toaster::Toasts& list_of(const char* field)
{
	return engine::find_field(toaster(), field).as<Toaster::Toasts>();
}

Notice& make(const char* name, ToastSide side, int32_t priority, float seconds_cooldown = 0)
{
	Notice& toast = toaster().object().add_child(name, /*is_active=*/false).add<Notice>();
	engine::find_field(toast, "side").as<ToastSide>() = side;
	engine::find_field(toast, "priority").as<int32_t>() = priority;
	engine::find_field(toast, "seconds_active").as<float>() = 20;
	engine::find_field(toast, "seconds_cooldown").as<float>() = seconds_cooldown;
	toaster().setup_toast({engine::Ref<ToastBase>(&toast)});
	return toast;
}

std::string shown(ToastSide side)
{
	return toaster().get_toast_active(side) ? toaster().get_toast_active(side)->object().name : "";
}

// Runs the script without the game's own toasts.
void play(const std::function<void()>& script)
{
	play_at_habitat([&] {
		for (const char* const field : {"toasts_left", "toasts_right", "toasts_top"}) list_of(field).clear();
		Toaster::set_IsUnlocked(true);
		script();
	});
}

} // namespace

TEST_CASE("a toast of higher priority displaces a lower one, which returns if relevant and not on cooldown")
{
	play([] {
		Notice& high = make("high", Top, 2);
		const struct {
			const char* name;
			float seconds_cooldown;
			float seconds_shown;
			bool stays_relevant;
			bool returns;
		} CASES[] = {{"plain", 0, 3, true, true},
		             {"outdated", 0, 3, false, false},
		             {"cooling", 60, 3, true, false},
		             {"barely seen", 60, 1, true, true}};
		for (const auto& each : CASES) {
			INFO(each.name);
			Notice& low = make(each.name, Top, 1, each.seconds_cooldown);
			REQUIRE(toaster().show_toast(&low));
			run_for(each.seconds_shown);
			CHECK_FALSE(toaster().show_toast(&high));
			CHECK(low.DismissSource() == UISource::Toaster);
			run_for(0.5);
			CHECK(shown(Top) == "high");
			low.has_news = each.stays_relevant;
			high.on_click();
			run_for(0.5);
			CHECK(shown(Top) == (each.returns ? each.name : ""));
			low.has_news = false;
			run_for(1);
		}
	});
}

TEST_CASE("a toast waits for one of equal priority, and side toasts have five seconds between them")
{
	play([] {
		Notice& first = make("first", Right, 1);
		Notice& second = make("second", Right, 1);
		toaster().show_toast(&first);
		toaster().show_toast(&second);
		run_for(8);
		CHECK(shown(Right) == "first");
		CHECK((toaster().is_visible_or_imminent<Notice>() && !toaster().is_idle<Notice>())); // the second
		first.on_click();
		run_for(4.8);
		CHECK(shown(Right) == "");
		run_for(0.6);
		CHECK(toaster().is_idle<Notice>());
		run_for(20.5);
		CHECK(second.DismissSource() == UISource::ToastBaseTimeOut);
	});
}

TEST_CASE("a toast that is due but on cooldown does not keep the later ones of its edge away")
{
	play([] {
		Notice& first = make("first", Top, 2, 900);
		list_of("toasts_top").emplace_back(&first);
		list_of("toasts_top").emplace_back(&make("second", Top, 1));
		run_for(5);
		REQUIRE(shown(Top) == "first");
		first.on_click();
		run_for(5);
		CHECK(shown(Top) == "second");
	});
}

TEST_CASE("toasts stay away before their unlock, under popups and on pages, and side toasts without a board")
{
	play([] {
		Toaster::set_IsUnlocked(false);
		list_of("toasts_left").emplace_back(&make("left", Left, 1));
		list_of("toasts_top").emplace_back(&make("top", Top, 1));
		run_for(5);
		CHECK(shown(Left) + shown(Top) == "");
		Toaster::set_IsUnlocked(true);
		run_for(2.1);
		CHECK(shown(Left) + shown(Top) == "lefttop");

		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		run_for(6);
		CHECK(shown(Left) + shown(Top) == "");
		tap(PopupManager::get_active(), "on_dismiss_click", 0.5);
		CHECK(shown(Left) + shown(Top) == "lefttop");

		tap(HUD::Bottom(), "on_map_click", 8);
		CHECK(shown(Left) + shown(Top) == "top");
		ScreenManager::show<ScreenMenu>({UISource::DebugMenu});
		run_for(8);
		CHECK(shown(Top) == ""); // It would cover a title or a button.
		tap(HUD::Bottom(), "on_map_click", 1);
		CHECK(shown(Top) == "top");
		HUD::dismiss(UISource::DebugMenu);
		CHECK(shown(Top) == "");
	});
}

TEST_CASE("a message shows for its time or until a tap; the backdrop shows until all requests end")
{
	play([] {
		ToastMessage& message = *engine::Ref(toaster().get<ToastMessage>());
		CHECK_FALSE(message.is_relevant());
		message.request("Hello", 10, "gem");
		run_for(9);
		CHECK(texts_of(&message) == "Hello");
		message.request("Again", 0, "");
		CHECK(message.RemainingWait() == message.SecondsActive());
		tap(&message, "on_click", 1);
		CHECK((message.DismissSource() == UISource::ToastBaseTap && !message.object().active_self()));
		CHECK_FALSE(message.is_relevant()); // otherwise it would be shown again

		message.request("Short", 2, "");
		run_for(1);
		const engine::Vec2 place = engine::View::main().to_screen(Player::place_of(message.object()));
		run_until([&] { return !message.object().active_self(); }, 5);
		CHECK(engine::is_late_tap(place));
		CHECK_FALSE(engine::is_late_tap({place.x, place.y - 100}));

		const engine::SceneObject& backdrop = *toaster().object().children().front();
		toaster().toggle_backdrop_off();
		toaster().toggle_backdrop_on();
		toaster().toggle_backdrop_on();
		toaster().toggle_backdrop_off();
		run_for(1);
		CHECK(backdrop.active_self());
		toaster().toggle_backdrop_off();
		run_for(1);
		CHECK_FALSE(backdrop.active_self());
	});
}

TEST_CASE("each toast of the HUD's template is in the list of its side")
{
	play_at_habitat([] {
		for (const auto& [field, side] :
		     {std::pair{"toasts_left", Left}, {"toasts_right", Right}, {"toasts_top", Top}})
			for (const auto& toast : list_of(field)) CHECK_MESSAGE(toast->Side() == side, toast->ClassName());
	});
}

TEST_CASE("toasts of different edges do not overlap")
{
	play([] {
		std::vector<engine::Rect> places;
		for (const char* const name : {"ToastFestivalReward", "ToastFortuneWheel", "ToastMessage"}) {
			ToastBase& toast = *toaster().get(name);
			toast.show();
			run_for(0.4); // A toast is laid out only once it shows.
			const engine::Vec2 middle = Player::place_of(toast.object());
			const engine::Rect card = toast.object().get<engine::UIWidget>()->rect();
			places.push_back(
			    {middle.x - card.width / 2, middle.y - card.height / 2, card.width, card.height});
			CHECK(card.width > 200);
		}
		for (size_t i = 0; i < places.size(); ++i) CHECK_FALSE(places[i].overlaps(places[(i + 1) % 3]));
	});
}
