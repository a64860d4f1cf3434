#include "engine/audio/audio_source.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/random.h"
#include "engine/render/screen.h"
#include "engine/render/view.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/hit_test.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/animals/eggs/ui/popup_egg_missing.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/eggs/ui/screen_egg_info.h"
#include "game/animals/eggs/ui/toast_egg_hybrid.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/animals/eggs/ui/widget_egg_menu.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/toasts/toaster.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/ui/products/widget_product_egg.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

#include <filesystem>

using namespace egg_fixture;
using enum AnimalType;

static ScreenEggHatch* hatch_screen() { return ScreenManager::get<ScreenEggHatch>(); }
static bool is_playing(const engine::AudioSource* player) { return player && player->is_playing(); }
static const engine::Vec2 BACKDROP{-300, 300};

static void tap_new_egg(EggType type = EggType::Basic_01_05)
{
	tap_egg(BoardManager::create_egg(type, EggSource::Reward));
	run_until([] { return hatch_screen(); }, 5);
}

// The shipped catalogue sells no eggs, so the tests bring their own products.
template<class T> static T& add_product(const char* list, double gems)
{
	T& product = ProductManager::SceneObject()->add_child(list).add<T>();
	engine::find_field(product, "save_key_base").template as<std::string>() =
	    std::string(T::CLASS_NAME) + "::";
	engine::find_field(product, "price").template as<CurrencyDelta>() = {CurrencyType::Premium, gems,
	                                                                     product.CurrencySource()};
	engine::find_field(*ProductManager::Data(), list)
	    .as<std::vector<engine::AnyRef>>()
	    .emplace_back(&product);
	ProductManager::setup();
	product.setup();
	return product;
}

TEST_CASE("a tapped egg hatches; the first hatch cannot be skipped, the second can")
{
	GameFolder().play([] {
		start_in_habitat();
		tap_new_egg();
		CHECK(AnimalManager::get_animal(Tiger));
		run_for(0.3);
		CHECK(mentions(*hatch_screen(), "Starry egg"));
		Player::click(BACKDROP);
		Player::tap(engine::Key::Escape);
		run_for(0.3);
		REQUIRE(hatch_screen());
		CHECK_FALSE(mentions(*hatch_screen(), "Tiger"));
		run_for(3);
		CHECK(mentions(*hatch_screen(), "Tiger"));
		CHECK(mentions(*hatch_screen(), "$60"));
		Player::click(BACKDROP);
		CHECK_FALSE(hatch_screen());
		habitat_test::wait_for_habitat();
		CHECK(habitat_test::socket(0).Animal() == AnimalManager::get_animal(Tiger));
		CHECK_FALSE(BoardManager::get_egg());

		tap_new_egg();
		run_for(0.2);
		Player::click(BACKDROP);
		run_for(0.2);
		CHECK(mentions(*hatch_screen(), AnimalManager::get_animal(WolfGrey)->DefinitionDisplayName()));
		run_until([] { return !hatch_screen(); }, 25);
	});
}

TEST_CASE("the hatching sound ends with the burst or a skip, and the animal's own sound follows")
{
	GameFolder().play([] {
		const auto is_heard = [](SoundType sound) {
			return is_playing(SoundManager::get_audio_player(sound, /*looping=*/false));
		};
		start_in_habitat();
		tap_new_egg();
		run_for(1.8);
		CHECK(is_heard(SoundType::EventEggHatch));
		CHECK(SoundManager::is_playing(SoundType::MusicEggHatch));
		run_until([&] { return is_heard(SoundType::UIAnimalReveal); }, 1);
		run_for(0.1);
		const auto models = hatch_screen()->object().all_in_children<WorldObjectAnimal>();
		REQUIRE(models.size() == 1);
		CHECK(
		    is_playing(SoundManager::get_audio_player(models[0]->get_sound_type(AnimationType::Celebrate))));
		run_until([] { return !hatch_screen() && SoundManager::is_playing(SoundType::MusicMap); }, 30);

		habitat_test::wait_for_habitat();
		tap_new_egg();
		run_for(0.3);
		Player::click(BACKDROP);
		run_for(0.3);
		CHECK_FALSE(is_heard(SoundType::EventEggHatch));
	});
}

TEST_CASE("a duplicate brings the treat counter to the front, which changes only when the treats arrive")
{
	GameFolder().play([] {
		start_in_habitat();
		complete_meadow();
		run_for(5);
		return_to_habitat();
		const WidgetCurrency& counter =
		    *HUD::Top()->get_widget(CurrencyType::Treat, /*include_inactive=*/true);
		tap_new_egg();
		const std::string treats = std::to_string(int(balance(CurrencyType::Treat)));
		run_for(1);
		CHECK_FALSE(counter.IsPulledToForeground()); // It would reveal the duplicate too early.
		run_for(1.5);
		CHECK(counter.IsPulledToForeground());
		CHECK_FALSE(mentions(counter, treats));
		run_until([&] { return mentions(counter, treats); }, 5);
		REQUIRE(hatch_screen());
		run_until([] { return !hatch_screen(); }, 25);
		run_for(1);
		CHECK_FALSE(counter.IsPulledToForeground());
	});
}

TEST_CASE("the burst of an egg can be drawn at twice the usual size")
{
	GameFolder folder;
	folder.play([&] {
		start_in_habitat();
		Film film(folder.path() + "/film", 1440, 2560);
		tap_new_egg();
		run_for(2);
		film.shoot("burst");
		CHECK(std::filesystem::exists(folder.path() + "/film/burst.png"));
	});
}

TEST_CASE("the festival's counter does not flash up on its tab before the hatching covers it")
{
	festival::play_initial([] {
		start_without_eggs();
		engine::Screen screen(72, 128);
		const auto festival_tab = [&] {
			engine::Loop::current().root().in_children<engine::UIRoot>()->draw_frame(screen);
			std::vector<uint32_t> pixels;
			for (int y = 114; y < 128; ++y) pixels.push_back(screen.pixel(36, y));
			return pixels;
		};
		const auto without_counter = festival_tab();
		tap_new_egg();
		CHECK(HUD::Bottom()->WidgetCurrencyFestival()->object().active_in_hierarchy());
		CHECK(festival_tab() == without_counter);
	});
}

TEST_CASE("for an animal of another habitat, the hatch screen has a button that opens that habitat")
{
	GameFolder().play([] {
		start_in_habitat();
		complete_meadow();
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		HabitatManager::set_active_habitat(HabitatType::GrasslandMeadow);
		habitat_test::visit();
		tap_new_egg();
		run_for(4);
		tap(hatch_screen(), "on_habitat_click");
		habitat_test::wait_for_habitat();
		CHECK(habitat_test::screen().HabitatType() == HabitatType::DesertCactus);
	});
}

TEST_CASE("a tap on the button of a new animal's page that has just closed itself does not open the festival")
{
	festival::play_initial([] {
		start_without_eggs();
		complete_meadow();
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		HabitatManager::set_active_habitat(HabitatType::GrasslandMeadow);
		habitat_test::visit();
		const engine::Vec2 tab = Player::place_of(find_button(HUD::Bottom(), "on_festival_click")->object());
		for (const bool is_hatched : {true, false}) {
			CAPTURE(is_hatched);
			if (is_hatched)
				tap_new_egg();
			else
				ScreenManager::show<ScreenAnimalAcquired>(
				    {AnimalManager::get_animal(Tiger), UISource::DebugMenu});
			run_for(5);
			const ScreenBase* const page = ScreenManager::get_active();
			REQUIRE(engine::hit_test(engine::View::main().to_screen(tab)).object ==
			        &find_button(page, "on_habitat_click")->object());
			run_until([&] { return !page->object().active_self(); }, 25);
			Player::click(tab);
			run_for(1);
			CHECK(ScreenHabitat::IsScreenIdle());
			Player::click(tab);
			wait_for<ScreenFestivalLauncher>();
			return_to_habitat();
		}
	});
}

TEST_CASE("an egg without a candidate closes the hatch screen and stays on the board")
{
	GameFolder().play([] {
		start_in_habitat();
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Hybrid, EggSource::Reward);
		tap_egg(egg);
		habitat_test::wait_for_habitat();
		CHECK(egg->IsOnBoard());
	});
}

TEST_CASE("under random taps the hatch screen always ends, with one animal or its treats")
{
	GameFolder().play([] {
		start_in_habitat();
		engine::Random random(7);
		for (int hatch = 0; hatch < 14; ++hatch) {
			CAPTURE(hatch);
			const int32_t num_animals = AnimalManager::NumAnimals();
			const double treats = balance(CurrencyType::Treat);
			tap_new_egg();
			const double treats_paid = balance(CurrencyType::Treat) - treats;
			CHECK(AnimalManager::NumAnimals() == num_animals + (treats_paid > 0 ? 0 : 1));
			for (int tap = 0; hatch_screen(); ++tap) {
				REQUIRE(tap < 100);
				if (mentions(*hatch_screen(), "An old friend!"))
					CHECK(mentions(*hatch_screen(), "+" + std::to_string(int(treats_paid))));
				if (random.range(0, 8) == 0)
					Player::tap(engine::Key::Escape);
				else
					Player::click({random.range(-340.f, 340.f), random.range(-400.f, 500.f)});
				run_for(random.range(0.02f, 0.6f));
			}
			return_to_habitat();
			run_for(2);
			CHECK(balance(CurrencyType::Treat) == treats + treats_paid);
			CHECK_FALSE(HUD::Top()->get_widget(CurrencyType::Treat, /*include_inactive=*/true)->IsPaused());
			CHECK_FALSE(BoardManager::get_egg());
		}
	});
}

TEST_CASE("raising the remote level requirement of hybrid eggs does not earn one")
{
	GameFolder().play([] {
		start_in_habitat();
		PlayerManager::set_Level(EggManager::PlayerLevelRequirementHybrid());
		EggManager::evaluate_hybrid_requirements();
		REQUIRE(EggManager::IsHybridUnlocked());
		hadrix::ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT_HYBRID->var_value_changed_listener(
		    PlayerManager::Level() + 1);
		tap_new_egg();
		run_for(4);
		CHECK_FALSE(EggManager::IsHybridReady());
	});
}

static void earn_hybrid_egg()
{
	PlayerManager::set_Level(EggManager::PlayerLevelRequirementHybrid());
	run_for(1);
	Toaster::set_IsUnlocked(true);
	for (int hatch = 0; hatch < 2; ++hatch) {
		return_to_habitat();
		tap_new_egg();
		run_for(6);
	}
	REQUIRE(EggManager::IsHybridReady());
}

TEST_CASE("the toast for hybrid eggs gives one egg box, also in a full habitat or when the board is full")
{
	for (const bool is_board_full : {false, true})
		GameFolder().play([&] {
			start_in_habitat();
			if (!is_board_full) complete_meadow();
			earn_hybrid_egg();
			while (is_board_full && (BoardManager::has_empty_socket() || BoardManager::find_candy_min() ||
			                         BoardManager::get_candy_box()))
				BoardManager::create_egg(EggType::Basic_01_02, EggSource::Tutorial);
			Player::click(BACKDROP);
			if (!is_board_full) run_until([] { return WidgetHabitatComplete::is_any_visible(); }, 10);
			const ToastEggHybrid* const toast = HUD::Toaster()->get<ToastEggHybrid>();
			run_until([&] { return toast->IsFilling() && !toast->IsShowInProgress(); }, 10);
			Player::click(toast->object()); // does not dismiss it
			run_until([] { return !EggManager::IsHybridReady(); }, 10);
			CHECK(mentions(*HUD::Top()->object().parent(), "2 / 2"));
			run_until([] { return !ToastEggHybrid::IsPending(); }, 10);
			CHECK(QueueManager::NumEgg() == int(is_board_full));
			if (is_board_full) return;

			return_to_habitat();
			Player::click(HUD::Bottom()->get_widget_egg_box(BoardManager::get_egg_box())->object());
			run_for(1.5);
			CHECK(BoardManager::get_egg(EggType::Hybrid));
		});
}

TEST_CASE("leaving the habitat or the game while the toast for hybrid eggs fills does not cost the egg")
{
	for (const char* const tab : {"on_map_click", "on_menu_click"})
		GameFolder().play([&] {
			start_in_habitat();
			earn_hybrid_egg();
			Player::click(BACKDROP);
			run_until([] { return HUD::Toaster()->get<ToastEggHybrid>()->IsFilling(); }, 10);
			tap(HUD::Bottom(), tab, 1);
			CHECK(BoardManager::get_egg_box(EggType::Hybrid));
			CHECK_FALSE(EggManager::IsHybridReady());
		});

	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		earn_hybrid_egg();
	});
	folder.play([] {
		run_to_habitat();
		run_until([] { return bool(BoardManager::get_egg_box(EggType::Hybrid)); }, 20);
	});
}

TEST_CASE("the type and source of a new egg decide which fly-off shows it")
{
	GameFolder().play([] {
		start_in_habitat();
		const struct {
			EggType type;
			EggSource source;
			bool is_box;
			std::string flyoff;
		} cases[] = {{EggType::Basic_01_03, EggSource::Reward, false, "FlyoffEgg"},
		             {EggType::Basic_02_05, EggSource::Dequeue, true, "FlyoffEggQueue"},
		             {EggType::Hybrid, EggSource::Reward, true, "FlyoffEggHybrid"},
		             {EggType::Hybrid, EggSource::Dequeue, false, "FlyoffEggHybridQueue"}};
		for (const auto& c : cases) {
			CAPTURE(c.flyoff);
			while (const Ptr<Candy> candy = BoardManager::find_candy_min()) BoardManager::remove(candy);
			c.is_box ? void(BoardManager::create_egg_box(c.type, c.source))
			         : void(BoardManager::create_egg(c.type, c.source));
			Player::step(3);
			const auto flyoff = FlyoffManager::get_transform(FlyoffDepth::UI)
			                        ->in_children<FlyoffEgg>(/*with_inactive=*/false);
			REQUIRE(flyoff);
			CHECK(flyoff->class_name() == c.flyoff);
			const auto card = flyoff->object().in_children<WidgetEggInfo>();
			CHECK((card->Egg() ? card->Egg()->Definition() : card->Definition())->EggType() == c.type);
			run_for(2);
		}
	});
}

TEST_CASE("the egg menu shows the incubation time, sells its end, and opens the list of possible animals")
{
	GameFolder().play([] {
		start_in_habitat();
		complete_meadow();
		CurrencyManager::add_amount(CurrencyType::Premium, 100, CurrencySource::UnitTest);
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_03, EggSource::Reward);
		add_product<ProductEggAccelerate>("products_egg_accelerate", 200);
		WidgetEggMenu& menu = put_on_screen<WidgetEggMenu>();
		menu.populate(egg);
		run_for(0.5);
		menu.on_incubate_click(); // A new egg counts as ready, so the menu offers no button for this.
		run_for(0.5);
		CHECK(mentions(menu, "3h 59"));
		PlayerManager::set_Level(EggManager::PlayerLevelRequirementVideo());
		menu.refresh();
		run_for(0.1);
		tap(menu, "on_watch_video_unavailable_click");
		CHECK(mentions(*FlyoffManager::Data(), "internet"));
		tap(menu, "on_dismiss_click", 0.5);
		CHECK_FALSE(menu.object().active_self());
		menu.populate(egg);
		run_for(0.5);
		REQUIRE(menu.WidgetProductEggAccelerate());

		tap(menu, "on_egg_info_click", 1);
		ScreenEggInfo* const info = ScreenManager::get<ScreenEggInfo>();
		REQUIRE(info);
		CHECK(info->object().in_children<WidgetAnimalInfo>()->Rarity() == Rarity::Common);
		CHECK(mentions(*info, "+1 more"));
		tap(info, "on_dismiss_click");
		habitat_test::wait_for_habitat();

		egg->accelerate_hatch(AccelerationType::Debug, egg->SecondsRemaining() - 3600);
		run_for(1);
		const double gems = balance(CurrencyType::Premium);
		REQUIRE(menu.WidgetProductEggAccelerate());
		Player::click(*menu.WidgetProductEggAccelerate()->TransformButtonPurchase());
		run_for(1);
		CHECK(egg->IsReadyToHatch());
		CHECK(balance(CurrencyType::Premium) == gems - 9);
		CHECK_FALSE(menu.object().active_self());

		PopupManager::show<PopupEggMissing>({UISource::DebugMenu});
		run_for(0.5);
		tap(PopupManager::get<PopupEggMissing>(), "on_dismiss_click", 0.5);
		CHECK_FALSE(PopupManager::is_any_active());
	});
}

TEST_CASE("ending an incubation costs more the longer it still takes, up to a limit")
{
	GameFolder().play([] {
		start_without_eggs();
		const Ptr<Egg> egg = EggManager::create_egg(EggType::Basic_01_02, EggSource::Reward);
		for (const auto& [seconds, price] :
		     {std::pair{60, 1}, {300, 1}, {3600, 9}, {86'400, 138}, {864'000, 200}}) {
			hadrix::ABVariables::EGG_INCUBATION_DURATION_01_02->var_value_changed_listener(float(seconds));
			egg->set_TimeHatch(Main::CurrentTime() + seconds);
			CHECK(ProductEggAccelerate::calculate_price_amount(egg) == price);
		}
	});
}

TEST_CASE("eggs can be bought for gems, a hybrid one only after the first hybrid has hatched")
{
	GameFolder().play([] {
		start_in_habitat();
		PlayerManager::set_Level(EggManager::PlayerLevelRequirementHybrid());
		CurrencyManager::add_amount(CurrencyType::Premium, 1000, CurrencySource::UnitTest);
		ProductEgg* const product = &add_product<ProductEgg>("products_egg", 40);
		engine::find_field(*product, "egg_type").as<EggType>() = EggType::Basic_01_03;
		WidgetProductEgg& widget = put_on_screen<WidgetProductEgg>();
		widget.populate(product);
		run_for(0.5);
		const double gems = balance(CurrencyType::Premium);
		Player::click(*widget.TransformButtonPurchase());
		REQUIRE(product->Egg());
		CHECK(product->Egg()->EggSource() == EggSource::Product);
		CHECK(balance(CurrencyType::Premium) == gems - product->PriceAmount());

		ProductBase* const hybrid = &add_product<ProductEggHybrid>("products_standard", 1);
		CHECK_FALSE(hybrid->IsAvailable());
		CHECK(hybrid->get_unavailable_text_flyoff().starts_with("Hatch 2 more"));
		complete_meadow();
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		REQUIRE(EggManager::create_egg(EggType::Hybrid, EggSource::Reward)->hatch());
		CHECK(hybrid->get_unavailable_text_flyoff().find("Hatch") == std::string::npos);
		CHECK(hybrid->purchase({}));
		CHECK(balance(CurrencyType::Premium) == gems - product->PriceAmount() - 300);
	});
}
