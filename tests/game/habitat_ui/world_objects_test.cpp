// Models of animals and habitats within the interface: draw order, materials, colliders, loading and
// templates.
#include "engine/content/texts.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/renderer.h"
#include "engine/ui/root.h"
#include "game/animals/animal_definition.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/popup_habitat_acquired.h"
#include "game/habitat_ui/habitat/toast_lineage.h"
#include "game/habitat_ui/habitat/widget_animal_feed_boost.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_info.h"
#include "game/habitat_ui/habitat/widget_lineage_display.h"
#include "game/habitat_ui/world/render_queue_modifier.h"
#include "game/habitat_ui/world/world_object_coming_soon.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/fx/fx_fixture.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

using namespace habitat_test;
using engine::Renderer;
using engine::SceneObject;

// Shows the template text above all screens.
static SceneObject& build_on_top(const std::string& text)
{
	SceneObject& object = build("<panel layer='UI' depth='245'>" + text + "</panel>");
	object.set_parent(engine::Loop::current().root().in_children<engine::UIRoot>()->object(),
	                  SceneObject::Keep::Nothing);
	Player::step(2);
	return object;
}

static WorldObjectAnimal& create_model(AnimalType type, SceneObject& parent)
{
	const ResourceID& id = AnimalManager::get_definition(type)->WorldObjectID();
	const engine::Ref model = ResourceManager::create<WorldObjectAnimal>(id, &parent);
	REQUIRE(model);
	model->object().set_active(true);
	return *model;
}

TEST_CASE("world: RenderQueueModifier draws its renderers in front of, level with or behind a target")
{
	play_game([] {
		SceneObject& scene = build(R"(<panel>
			<box name="target" class="RenderQueueTarget" field="ui_widget">
				<cutout name="a" field="renderers" sprite="disc"/><cutout name="b" field="renderers" sprite="disc"/>
			</box>
			<box name="model" class="RenderQueueModifier"><cutout name="own" field="renderers" sprite="disc" material="fur"/></box>
			<cutout name="twin" sprite="disc" material="fur"/>
		</panel>)");
		const auto renderer = [&](const char* name) { return scene.find(name)->get<Renderer>(); };
		renderer("a")->material().set_render_queue(3005);
		renderer("b")->material().set_render_queue(3010);
		const auto target = scene.in_children<RenderQueueTarget>();
		const auto modifier = scene.in_children<RenderQueueModifier>();
		std::vector<int32_t> applied;
		for (const QueuePosition position : {QueuePosition::Front, QueuePosition::Equal, QueuePosition::Back})
			modifier->set_target(target.get(), position, [&](int32_t queue) { applied.push_back(queue); });
		Player::step(3);
		CHECK(applied == std::vector{3011, 3010, 2999});
		CHECK(renderer("twin")->render_queue() == 2999); // "twin" shares the material.

		renderer("own")->material(); // Access gives the renderer a material of its own.
		scene.get<engine::UIPanel>()->set_depth(-1);
		Player::step();
		CHECK(renderer("own")->render_queue() == 2989);
		CHECK(renderer("twin")->render_queue() == 2999);

		applied.clear();
		modifier->set_enabled(false);
		modifier->set_enabled(true);
		Player::step(3);
		target->object().set_active(false);
		Player::step();
		CHECK(applied == std::vector{2989});
	});
}

TEST_CASE("world: a model is drawn in front of its target, filled, darkened and brightened")
{
	play_game([] {
		SceneObject& card =
		    build_on_top("<box name='card' class='RenderQueueTarget' field='ui_widget' shape='flat'/>");
		WorldObjectAnimal& bear = create_model(AnimalType::BearGrizzly, card);
		bear.set_parent(&card, card.in_children<RenderQueueTarget>().get(), /*reset_locals=*/true);
		engine::Screen picture(720, 1280);
		const auto middle = [&] {
			Player::step(2);
			engine::Loop::current().root().in_children<engine::UIRoot>()->draw_frame(picture);
			return picture.pixel(360, 680);
		};
		const uint32_t fur = middle();
		CHECK(fur != 0xFFFFFF);
		bear.set_color({1, 0, 0, 1});
		CHECK(middle() == 0xFF0000);
		bear.set_color(WorldObjectAnimal::COLOR_FILL_DEFAULT);
		bear.set_brightness(/*is_bright=*/false, /*is_instant=*/true);
		CHECK(middle() == 0);
		bear.set_brightness(/*is_bright=*/true, /*is_instant=*/false);
		run_for(0.6);
		CHECK(middle() == fur);
	});
}

TEST_CASE("world: a model's collider changes one frame after its layer, and its anchor points stay")
{
	play_game([] {
		SceneObject& scene =
		    build("<box position='0 0 0'><box name='ui' layer='UI'/><box name='world' layer='World'/></box>");
		WorldObjectAnimal& tiger = create_model(AnimalType::Tiger, *scene.find("world"));
		const engine::Vec3 top = tiger.Top(), left = tiger.Left();
		CHECK(top.y == tiger.ColliderSize().y / 2);
		for (const bool is_ui : {true, false}) {
			tiger.set_parent(scene.find(is_ui ? "ui" : "world"));
			CHECK(tiger.Top() == tiger.Position());
			CHECK_FALSE(tiger.is_intersecting(tiger.Position()));
			Player::step(2);
			CHECK(bool(tiger.object().get<engine::BoxCollider2D>()) == is_ui);
			CHECK(bool(tiger.object().get<engine::BoxCollider>()) == !is_ui);
			CHECK(tiger.Top() == top);
			CHECK(tiger.Left() == left);
		}
	});
}

TEST_CASE("world: every species has a model that accepts it, and every habitat a scenery around its sockets")
{
	GameFolder().play([] {
		start_in_meadow();
		SceneObject& bin = build("<box/>");
		for (const HabitatType habitat_type : LineageManager::ActiveHabitatTypes()) {
			CAPTURE(EnumHelper::get_string(habitat_type));
			const Ptr<HabitatDefinition> habitat = HabitatManager::get_definition(habitat_type);
			const engine::Ref scenery = ResourceManager::create<WorldObjectHabitat>(
			    habitat->WorldObjectID(), screen().AttachPointWorld());
			REQUIRE(scenery);
			CHECK(scenery->HabitatType() == habitat_type);
			REQUIRE(scenery->PathingNodes().size() == 4);
			for (int index = 0; index < habitat->NumSockets(); ++index) {
				const float x = socket(index).object().world_position().x;
				CHECK(x >= scenery->PathingNodes().front()->world_position().x);
				CHECK(x <= scenery->PathingNodes().back()->world_position().x);
			}
			for (const AnimalType type : habitat->AnimalTypes()) {
				WorldObjectAnimal& animal = create_model(type, bin);
				animal.assign(AnimalManager::get_definition(type));
				CHECK(animal.Definition());
				CHECK(animal.play_animation(AnimationType::Celebrate) > 0);
				CHECK(animal.get_sound_type(AnimationType::IdleVariation_00) != SoundTypeAnimal::Invalid);
				animal.return_to_pool(/*send_to_recycling=*/true);
			}
		}
		for (int a = 0; a < HabitatManager::NUM_SOCKETS_MAX; ++a) {
			const engine::Vec3 low = socket(a).Bounds().min();
			CHECK(socket(a).get_ui_camera().world_to_screen(low).y > HUD::Bottom()->TopOfBoard());
			for (int b = 0; b < a; ++b) CHECK_FALSE(socket(a).is_intersecting(socket(b).Bounds()));
		}
	});
}

TEST_CASE("world: an animal that leaves its socket while it loads does not keep the next from loading")
{
	GameFolder().play([] {
		start_in_meadow(1);
		for (const AnimalType type : {AnimalType::WolfGrey, AnimalType::HorseArabian, AnimalType::Peacock}) {
			const Ptr<Animal> animal = AnimalManager::create_animal(type, AnimalSource::Debug);
			CHECK(socket(1).IsLoading());
			CHECK(model(1).Animal() == animal);
			animal->remove_socket_index();
			CHECK_FALSE(socket(1).IsLoading());
			CHECK(UIManager::ResourceLoadCounter() == 0);
		}
	});
}

TEST_CASE("world: an obstacle covers a locked socket until a tap on it unlocks the socket")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		SaveSystem::set_bool("HabitatManager::AcquiredSocketsDesertCactus02", false);
		stock(HabitatType::DesertCactus, 1);
		visit(HabitatType::DesertCactus);
		const auto scenery = screen().object().in_children<WorldObjectHabitat>(false);
		const auto obstacles = [&] { return scenery->object().all_in_children<engine::UIButton>(false); };
		REQUIRE(obstacles().size() == 1);
		model(0).path_to_x(1);
		run_for(1);
		CHECK(model(0).Position().x == doctest::Approx(scenery->PathingNodes()[2]->world_position().x));
		model(0).path_to_x(-1);

		SceneObject& panels = build_on_top("<WidgetHabitatSocketInfo name='two' socket_index='2' top='0'/>"
		                                   "<WidgetHabitatSocketInfo name='nine' socket_index='9' top='0'/>");
		for (auto* const panel : panels.all_in_children<WidgetHabitatSocketInfo>())
			panel->populate(HabitatType::DesertCactus);
		CHECK_FALSE(panels.find("nine")->active_self());
		Player::click(obstacles()[0]->object());
		CHECK(HabitatManager::is_socket_acquired(2));
		run_for(0.2);
		screen().refresh();
		CHECK(obstacles().size() == 1);
		run_for(1);
		CHECK(obstacles().empty());
		CHECK_FALSE(UIManager::MutexInput().IsLocked());
	});
}

TEST_CASE("world: the coming-soon scenery says locked until the last habitat is acquired")
{
	play_game([] {
		const auto scenery = build("<SceneryComingSoon/>").get<WorldObjectComingSoon>();
		for (const char* const key : {"LABEL_SCENERY_LOCKED", "LABEL_SCENERY_COMING_SOON"}) {
			scenery->refresh();
			const auto labels = scenery->object().all_in_children<engine::UILabel>(false);
			REQUIRE(labels.size() == 1);
			CHECK(labels[0]->text() == engine::Texts::get(key));
			HabitatManager::acquire_habitat(LineageManager::get_habitat_type_last());
		}
	});
}

TEST_CASE("world: the feed boost timer blinks near its end and disappears with the boost")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const Ptr<Animal> tiger = socket(0).Animal();
		const auto timer = build_on_top("<feed_boost/>").in_children<WidgetAnimalFeedBoost>();
		timer->populate(tiger);
		CHECK_FALSE(timer->is_enabled());
		REQUIRE(tiger->feed(put_candy(2)));
		timer->populate(tiger);
		timer->set_preview(-5);
		CHECK(timer->SecondsRemaining() == tiger->SecondsRemainingFeedBoost());
		const auto chip = timer->object().children()[0]->get<engine::UIWidget>();
		run_until([&] { return chip->alpha() < 0.9f; }, timer->SecondsRemaining());
		CHECK(timer->SecondsRemaining() == doctest::Approx(14.5).epsilon(0.1));
		int num_still = 0; // frames in which it did not fade
		for (float before = 0; timer->SecondsRemaining() > 1; before = chip->alpha()) {
			run_for(1 / 60.);
			num_still += chip->alpha() == before;
		}
		CHECK(num_still < 60);
		run_for(3);
		CHECK_FALSE(timer->is_enabled());
	});
}

TEST_CASE("world: the lineage badge shows the lineage asked for, also with show tweens")
{
	play_game([] {
		SceneObject& object =
		    build(R"(<box class="WidgetLineageDisplay"><tween field="tweens_show" scale="0 1"/>
			<record field="displays" lineage_type="Earth"><box name="earth" field="displays"/></record></box>)");
		const auto badge = object.get<WidgetLineageDisplay>();
		object.set_active(false);
		badge->show(LineageType::Earth);
		CHECK(object.find("earth")->active_self());
		badge->show(LineageType(1));
		CHECK_FALSE(object.find("earth")->active_self());
		badge->show(LineageType::Earth);
		badge->dismiss();
		CHECK_FALSE(object.find("earth")->active_self());
		CHECK(object.active_self());
	});
}

TEST_CASE("world: the lineage toast is relevant on the map only, and hides a badge without artwork")
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable() && ScreenManager::is_home_idle(); });
		const auto toast = build_on_top("<ToastLineage active='false'/>").in_children<ToastLineage>();
		CHECK(toast->is_relevant());
		toast->show();
		CHECK_FALSE(toast->object().find("displays")->active_self()); // Only Earth has artwork.
		visit();
		CHECK_FALSE(toast->is_relevant());
	});
}

TEST_CASE("world: the popup of a new habitat shows its name, and does not open for an invalid habitat")
{
	GameFolder().play([] {
		start_in_meadow();
		const std::pair<Arguments, bool> cases[] = {{{HabitatType::IceBlue}, false},
		                                            {{HabitatType::PortalToXYZ, UISource::DebugMenu}, false},
		                                            {{HabitatType::IceBlue, UISource::DebugMenu}, true}};
		for (const auto& [arguments, is_shown] : cases) {
			PopupManager::show<PopupHabitatAcquired>(arguments);
			run_for(0.6);
			REQUIRE(bool(PopupManager::get<PopupHabitatAcquired>()) == is_shown);
		}
		PopupHabitatAcquired& popup = *PopupManager::get<PopupHabitatAcquired>();
		CHECK(popup.object().find("label_name")->get<engine::UILabel>()->text() == "Blue Glacier");
		tap(popup, "on_dismiss_click", 0.6);
		CHECK(popup.DismissSource() == UISource::PopupHabitatUnlockedButtonDismiss);
	});
}

// Made only when asked for: FILM=/tmp/film tests --no-skip -tc="pictures of the habitat's rarer pieces"
TEST_CASE("pictures of the habitat's rarer pieces" * doctest::skip())
{
	GameFolder().play([] {
		run_until([] { return Main::IsGamePlayable(); });
		SaveSystem::set_bool("HabitatManager::AcquiredSocketsDesertCactus02", false);
		CurrencyManager::add_amount(CurrencyType::Soft, 51.28e6, CurrencySource::Debug);
		stock(HabitatType::DesertCactus, 2);
		visit(HabitatType::DesertCactus);
		Film film(std::getenv("FILM") ? std::getenv("FILM") : "/tmp/film", 720, 1280);

		Choreography::Options options;
		options.Text = "+$1,280";
		for (int index = 0; index < 10; ++index) {
			const engine::Vec3 offset{0.22f * float(index % 5 - 2), index < 5 ? 0.4f : 0.6f, 0};
			options.BezierOptions.Start = UIHelper::get_screen_position(&socket(1)) + offset;
			const Rarity rarity = Rarity(int(Rarity::Common) + index % 5);
			FlyoffManager::show_flyoff_maturation(rarity, /*is_feed_boost=*/index >= 5, options);
		}
		FlyoffManager::show_flyoff(AnimalType::Peacock, 0, &socket(0), &socket(2));
		run_for(0.4);
		film.shoot("flyoffs");

		SceneObject& pieces = build_on_top(R"(
			<WidgetHabitatSocketInfo name="open" socket_index="2" top="250" left="20"/>
			<WidgetHabitatSocketInfo name="locked" socket_index="2" top="250" left="260"/>
			<WidgetHabitatSocketUnlocked top="250" left="500"/>
			<WidgetLineageDisplay top="250" left="620"/>)");
		SaveSystem::set_bool("HabitatManager::AcquiredSocketsIceBlue02", false);
		pieces.find("open")->get<WidgetHabitatSocketInfo>()->populate(HabitatType::DesertCactus);
		pieces.find("locked")->get<WidgetHabitatSocketInfo>()->populate(HabitatType::IceBlue);
		run_for(1);
		film.shoot("panels");
		ScreenManager::show<ScreenMap>({UISource::DebugMenu});
		run_for(2);
		build_on_top("<ToastLineage top='800' active='false'/>").in_children<ToastLineage>()->show();
		run_for(1);
		film.shoot("toast");
		build_on_top("<SceneryComingSoon/>");
		film.shoot("coming_soon");
	});
}
