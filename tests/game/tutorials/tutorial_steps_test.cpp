#include "engine/render/view.h"
#include "game/board/ui/widget_egg.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/enums/egg_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toaster.h"
#include "game/tutorials/chains/tutorial_intro.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_no_internet.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/ads.h"

using namespace tutorial_test;

namespace {

std::vector<CompletionType> s_completions;

void on_tutorial_complete(TutorialBase*, TutorialManager::Type, CompletionType completion)
{
	s_completions.push_back(completion);
}

template<class T> TutorialBase& show_again()
{
	TutorialManager::reset<T>();
	TutorialManager::show<T>();
	Player::step(2);
	REQUIRE(TutorialManager::is_active<T>());
	return *TutorialManager::get_active();
}

} // namespace

TEST_CASE("tutorial steps: a control taken out of the map's list returns to its place however the step ends")
{
	struct Ending {
		const char* name;
		void (*end)(TutorialBase& step);
		std::vector<CompletionType> completions;
	};
	using enum CompletionType;
	const Ending endings[] = {
	    {"button", [](TutorialBase& step) { step.on_dismiss_click(); }, {Gameplay}},
	    {"skip", [](TutorialBase&) { TutorialManager::skip<TutorialIntro_00>(); }, {TutorialSkip}},
	    {"chain skip", [](TutorialBase& step) { TutorialManager::skip_tutorial_chain(&step); }, {}},
	    {"cloud", [](TutorialBase&) { CloudSaveHandler::on_cloud_save_load_begin_event(); }, {Gameplay}},
	    {"hidden target",
	     [](TutorialBase& step) {
		     static_cast<TutorialInteraction&>(step).TransformTarget()->set_active(false);
	     },
	     {Error}},
	    {"tombstone", [](TutorialBase& step) { step.tombstone(); }, {}},
	    {"disable", [](TutorialBase& step) { step.object().set_active(false); }, {}},
	    {"destroy", [](TutorialBase& step) { step.object().destroy(); }, {}},
	};
	for (const Ending& ending : endings) {
		INFO(std::string(ending.name));
		GameFolder().play([&] {
			start_with_tutorials();
			TutorialManager::on_tutorial_complete_event.add<&on_tutorial_complete>();
			auto& step = static_cast<TutorialInteraction&>(wait_for_step("TutorialIntro_00"));
			const engine::Ref<engine::SceneObject> control = step.TransformTarget();
			const engine::Vec2 place = Player::place_of(*control);
			Player::drag(place, place + engine::Vec2{0, 300});
			ending.end(step);
			run_for(0.5);
			REQUIRE(control);
			CHECK(control->is_within(ScreenManager::get<ScreenMap>()->object()));
			CHECK((Player::place_of(*control) - place).length() < 1);
			CHECK(s_completions == ending.completions);
		});
	}
}

TEST_CASE("tutorial steps: the whole hand is in view, also beside an egg at the right edge")
{
	GameFolder().play([] {
		run_to_habitat();
		habitat_test::remove_eggs();
		BoardManager::add_sockets(10 - BoardManager::NumSockets());
		for (int32_t index = 0; index < BoardManager::NumSockets() - 1; ++index)
			if (BoardSocket* const socket = BoardManager::get_socket(index); socket->IsEmpty())
				BoardManager::create_candy(socket, CandyManager::get_definition(1), CandySource::Tutorial);
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_02, EggSource::Debug);
		run_for(1);
		REQUIRE(Player::place_of(HUD::Bottom()->get_widget_egg(egg)->object()).x > 200);
		show_again<TutorialIntro_01>();
		const engine::SceneObject& hand = *wait_for_step("TutorialIntro_01").object().find("hand");
		const engine::SceneObject& picture = *hand.children().front();
		CHECK(Player::place_of(picture).x + picture.get<engine::UIWidget>()->width() / 2 <
		      engine::View::WIDTH / 2);
	});
}

TEST_CASE("tutorial steps: a step unlocks the same pieces that it locked, even if a new popup covers them")
{
	GameFolder().play([] {
		run_to_habitat();
		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		run_for(0.5);
		const engine::Ref<PopupQuitGame> popup = PopupManager::get<PopupQuitGame>();
		TutorialBase& step = show_again<TutorialIntro_05>();
		const engine::Ref<ScreenHabitat> habitat = ScreenManager::get<ScreenHabitat>();
		const std::array<UIBase*, 3> locked{popup.get(), habitat.get(), HUD::Bottom()};
		for (UIBase* const piece : locked) CHECK(piece->IsInputDisabled());
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		step.on_dismiss_click();
		for (UIBase* const piece : locked) CHECK(piece->NumDisableInputRequests() == 0);
	});
}

TEST_CASE("tutorial steps: a step that waits for a video ends if the game is offline or the video times out")
{
	GameFolder().play([] {
		run_to_habitat();
		show_again<TutorialIntro_09>().on_watch_video_click();
		run_for(2);
		CHECK_FALSE(TutorialManager::is_any_active());
		PopupManager::dismiss_all();

		set_ad_outcome(AdStep::LoadVideo, AdOutcome::Hangs);
		start_ads();
		show_again<TutorialIntro_09>().on_watch_video_click();
		run_for(UIManager::INCENT_TIMEOUT - 1);
		CHECK(TutorialManager::is_any_active());
		CHECK_FALSE(TutorialManager::get_active());
		run_for(2);
		CHECK_FALSE(TutorialManager::is_any_active());
		CHECK(TutorialManager::is_complete<TutorialIntro_09>());
		CHECK_FALSE(HUD::Bottom()->IsInputDisabled());
	});
}

TEST_CASE("tutorial steps: a step without its objects fails, and the next one follows")
{
	GameFolder().play([] {
		run_to_habitat();
		TutorialManager::on_tutorial_complete_event.add<&on_tutorial_complete>();
		TutorialManager::reset<TutorialIntro_04>();
		TutorialManager::reset<TutorialIntro_05>();
		TutorialManager::show<TutorialIntro_04>(); // There is no animal.
		Player::step(3);
		CHECK(s_completions == std::vector{CompletionType::Error});
		CHECK(current_step() == "TutorialIntro_05");
	});
}

TEST_CASE("tutorial manager: save keys and chain names are right, and touches and popups delay reminders")
{
	CHECK(TutorialManager::get_save_key<TutorialIntro_03>() == "TutorialManager::TutorialIntro_03");
	CHECK(TutorialManager::get_chain_name<TutorialIntro_03>() == "TutorialIntro");
	GameFolder().play([] {
		run_to_habitat();
		CHECK(Toaster::IsUnlocked());
		CHECK_FALSE(TutorialManager::is_complete_chain(""));
		CHECK(TutorialManager::is_complete_chain("TutorialUnknown"));
		TutorialManager::toggle_all_tutorials(/*is_complete=*/false, "TutorialQuickBuy",
		                                      "TutorialQuickBuyInc");
		CHECK_FALSE(TutorialManager::is_complete_chain("TutorialQuickBuy"));
		CHECK(TutorialManager::is_complete_chain("TutorialQuickBuyIncrement"));

		run_for(2);
		CHECK_FALSE(TutorialManager::is_ui_busy());
		Player::press({0, 300});
		CHECK(TutorialManager::is_ui_busy());
		Player::release();
		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		run_for(1);
		PopupManager::dismiss_all();
		run_for(0.5);
		CHECK(TutorialManager::is_ui_busy());
		CHECK(TutorialManager::SecondsRemainingCooldownRepeatable() == doctest::Approx(19.5).epsilon(0.05));
		run_for(0.5);
		CHECK_FALSE(TutorialManager::is_ui_busy());
	});
}
