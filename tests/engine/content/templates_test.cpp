// Templates, data files and texts: what is made from them, and how mistakes in them are reported.
#include "engine/content/element_kinds.h"
#include "engine/content/mistakes.h"
#include "engine/content/pool.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/objects/callback_list.h"
#include "engine/values/curve.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <filesystem>
#include <set>
#include <thread>

using namespace engine;

namespace {

// ---- Simple classes in place of the interface's widgets and the game's components

struct TestFace : Component { // a label, an image or a box that can be clicked
	COMPONENT(TestFace, Component)
	std::string m_text, m_sprite;
	CallbackList m_click;
	FIELDS(m_text, m_sprite, m_click)
};
struct TestUILabel : TestFace {
	COMPONENT(TestUILabel, TestFace)
};
struct TestSprite : TestFace {
	COMPONENT(TestSprite, TestFace)
};
struct TestMotion : Component {
	COMPONENT(TestMotion, Component)
	int m_tracks = 0;
	CallbackList m_calls;
};

std::string known(Attributes& attributes, std::string_view name, const std::set<std::string>& all)
{
	std::string value = attributes.text(name);
	if (!value.empty() && !all.contains(value))
		attributes.report("there is no " + std::string(name) + " " + value);
	return value;
}
void take_look(Attributes& attributes)
{
	known(attributes, "style", {"title", "button", "close", "small", "badge", "body", "plus"});
	known(attributes, "color", {"green", "red"});
	for (const char* name : {"font", "gap", "radius", "depth"}) attributes.number(name);
}
void take_place(SceneObject&, Attributes& attributes)
{
	known(
	    attributes, "shape",
	    {"card", "ribbon", "button_red", "button_green", "button_off", "pill", "badge_purple", "badge_red"});
	for (const char* name : {"left", "right", "top", "bottom", "width", "height"}) attributes.number(name);
	for (const char* name : {"size", "move"}) attributes.pair(name);
}
void make_label(SceneObject& object, Attributes& attributes)
{
	take_look(attributes);
	object.add<TestUILabel>().m_text = attributes.text("text");
}
void make_image(SceneObject& object, Attributes& attributes)
{
	object.add<TestSprite>().m_sprite = known(attributes, "sprite", {"gem", "coin", "gift", "star"});
}
Component* make_tween(SceneObject& around, Attributes& attributes)
{
	for (const char* name : {"scale", "time", "turn", "curve", "loop"}) attributes.text(name);
	return &around.add<TestMotion>();
}
Component* make_clip(SceneObject& around, Attributes& attributes)
{
	TestMotion& clip = around.add<TestMotion>();
	attributes.number("length");
	attributes.each("track", [&](Attributes& track) {
		track.later([&, of = track.text("of")] { clip.m_tracks += track.named(of) != nullptr; });
		for (const char* name : {"turn", "scale", "alpha"}) track.curve(name);
	});
	attributes.each("at", [&](Attributes& at) {
		at.number("time");
		at.calls("call", clip.m_calls);
	});
	return &clip;
}
CallbackList* find_click(SceneObject& object, std::string_view moment)
{
	if (moment != "on_click") return nullptr;
	const Ref<TestFace> face = object.get<TestFace>();
	return face ? &face->m_click : &object.add<TestFace>().m_click;
}
struct TestWidgetButton : Component {
	COMPONENT(TestWidgetButton, Component)
	Ref<TestFace> m_button_default, m_button_unavailable;
	Ref<SceneObject> m_display_default, m_display_unavailable;
	FIELDS(m_button_default, m_button_unavailable, m_display_default, m_display_unavailable)
	void on_click() {}
	void on_unavailable_click() {}
	ACTIONS(on_click, on_unavailable_click)
};
struct TestPopupDailyReward : Component {
	COMPONENT(TestPopupDailyReward, Component)
	std::vector<Ref<TestMotion>> m_tweens_show;
	std::vector<Ref<TestWidgetButton>> m_widgets_button_dismiss;
	Ref<SceneObject> m_display_available;
	Ref<TestUILabel> m_label_timer;
	FIELDS(m_tweens_show, m_widgets_button_dismiss, m_display_available, m_label_timer)
	void on_dismiss_click() {}
	void on_claim_click() {}
	ACTIONS(on_dismiss_click, on_claim_click)
};
struct TestWidgetDailyReward : Component {
	COMPONENT(TestWidgetDailyReward, Component)
	int32_t m_day = 0;
	std::vector<Ref<TestUILabel>> m_labels;
	FIELDS(m_day, m_labels)
};
struct TestWidgetCurrency : Component {
	COMPONENT(TestWidgetCurrency, Component)
	Ref<SceneObject> m_flyoff_destination;
	FIELDS(m_flyoff_destination)
};

struct TestCell : Component {
	COMPONENT(TestCell, Component)
	int32_t m_number = -1;
	Ref<TestUILabel> m_label;
	Ref<TestCell> m_inner;
	FIELDS(m_number, m_label, m_inner)
};
struct TestBoard : Component {
	COMPONENT(TestBoard, Component)
	std::vector<Ref<TestCell>> m_cells;
	FIELDS(m_cells)
	int picked = 0;
	void on_pick() { ++picked; }
	void on_add(int32_t more) { picked += more; }
	ACTIONS(on_pick, on_add)
};

ENUM(Rarity, Invalid = -1, Common, Uncommon, Rare, Epic, Legendary)
struct TestRarityDisplay : Record {
	RECORD(TestRarityDisplay, Record)
	std::vector<Rarity> m_rarities;
	std::vector<Ref<TestUILabel>> m_labels;
	std::vector<Ref<SceneObject>> m_targets;
	std::vector<Ref<TestMotion>> m_tweens;
	FIELDS(m_rarities, m_labels, m_targets, m_tweens)
};
struct TestWidgetRarity : Component {
	COMPONENT(TestWidgetRarity, Component)
	std::string m_icon_prefix;
	Ref<TestSprite> m_icon;
	std::vector<TestRarityDisplay> m_displays; // by value, so a growing list moves them
	std::vector<Ref<TestSprite>> m_rarity_stars;
	Ref<SceneObject> m_grid_stars;
	FIELDS(m_icon_prefix, m_icon, m_displays, m_rarity_stars, m_grid_stars)
};
struct TestWidgetImage : Component {
	COMPONENT(TestWidgetImage, Component)
	Ref<TestSprite> m_sprite;
	FIELDS(m_sprite)
};
struct TestScreenFortuneWheel : Component {
	COMPONENT(TestScreenFortuneWheel, Component)
	int32_t m_min_rotations = 0;
	Curve m_curve;
	Ref<SceneObject> m_token_origin;
	std::vector<Ref<TestSprite>> m_slots;
	Ref<TestMotion> m_animation_clip_start;
	Ref<Component> m_controller_won;
	FIELDS(m_min_rotations, m_curve, m_token_origin, m_slots, m_animation_clip_start, m_controller_won)
	void on_reveal() {}
	ACTIONS(on_reveal)
};
struct TestTweenSettings : Record {
	RECORD(TestTweenSettings, Record)
	std::vector<Ref<TestMotion>> m_tweens;
	std::string m_sound_type;
	float m_delay = 0;
	FIELDS(m_tweens, m_sound_type, m_delay)
};
struct TestTweenController : Component {
	COMPONENT(TestTweenController, Component)
	std::vector<std::shared_ptr<TestTweenSettings>> m_settings;
	FIELDS(m_settings)
};

struct TestPrize : Record {
	RECORD(TestPrize, Record)
	int32_t m_amount = 0;
	FIELDS(m_amount)
};
struct TestPrizeCandy : TestPrize {
	RECORD(TestPrizeCandy, TestPrize)
	int32_t m_level = 0;
	FIELDS(m_level)
};
struct TestPrizeGem : TestPrize {
	RECORD(TestPrizeGem, TestPrize)
};
struct TestPrizeWeight : Record {
	RECORD(TestPrizeWeight, Record)
	double m_weight = 1;
	FIELDS(m_weight)
};
struct TestPrizeTable : Record {
	RECORD(TestPrizeTable, Record)
	std::string m_name;
	std::vector<float> m_chances;
	std::vector<std::shared_ptr<TestPrize>> m_prizes;
	TestPrizeWeight m_first;
	FIELDS(m_name, m_chances, m_prizes, m_first)
};

struct TestSeason : Record {
	RECORD(TestSeason, Record)
	std::shared_ptr<TestPrizeTable> m_table;
	std::vector<std::shared_ptr<TestPrize>> m_extra;
	FIELDS(m_table, m_extra)
};

constexpr std::string_view FILES = "/tests/engine/content/files";
void use_stand_ins()
{
	set_content_folder(std::filesystem::path(content_folder()).parent_path().string() + std::string(FILES));
	element_registry() = {};
	const auto plain = [](SceneObject&, Attributes& attributes) { take_look(attributes); };
	for (const char* name : {"panel", "row", "ring", "space"}) add_element_kind({name, plain});
	add_element_kind({"label", make_label});
	add_element_kind({"image", make_image});
	add_element_kind({"tween", nullptr, make_tween});
	add_element_kind({"clip", nullptr, make_clip});
	add_common_attributes(take_place);
	set_moments(find_click);
}

SceneObject& make(std::string_view name)
{
	if (!content_folder().ends_with(FILES)) use_stand_ins();
	return Templates::instantiate(name, Loop::current().root());
}

std::string all_mistakes()
{
	std::string all;
	for (const std::string& mistake : content_mistakes()) all += mistake + "\n";
	return all;
}

} // namespace

TEST_CASE("each mistake in a template is reported once with its line, and the rest is built")
{
	const SceneObject& popup = make("mistakes");
	const std::pair<const char*, const char*> expected[] = {{"3: ", "lables"},
	                                                        {"3: ", "texte"},
	                                                        {"4: ", "titel"},
	                                                        {"5: ", "txt"},
	                                                        {"6: ", "WidgetDailyReword"},
	                                                        {"7: ", "dya"},
	                                                        {"7: ", "day_grandd"},
	                                                        {"7: ", "5oo"},
	                                                        {"7: ", "2,5"},
	                                                        {"8: ", "trophie"},
	                                                        {"9: ", "buton"},
	                                                        {"10: ", "display_availible"},
	                                                        {"10: ", "on_clame_click"},
	                                                        {"11: ", "label_timer"},
	                                                        {"12: ", "display_available"},
	                                                        {"13: ", "nowhere"},
	                                                        {"14: ", "boddy"},
	                                                        {"14: ", "gren"},
	                                                        {"15: ", "<content/>"},
	                                                        {"17: ", "day exists twice"}};
	for (const auto& [line, what] : expected) {
		CAPTURE(std::string(what));
		CHECK(std::ranges::count_if(content_mistakes(), [&](const std::string& mistake) {
			      return mistake.starts_with(std::string("mistakes.xml:") + line) &&
			             mistake.find(what) != mistake.npos;
		      }) == 1);
	}
	const size_t count = content_mistakes().size();
	CHECK(count == std::size(expected));
	CHECK(popup.name == "mistakes");
	CHECK(popup.get<TestPopupDailyReward>()->m_tweens_show.size() == 1); // the opening tween of ui/popup.xml
	make("mistakes");
	CHECK(content_mistakes().size() == count); // none is reported again
}

TEST_CASE("a template with parts, repeats, contents and calls builds its objects and fills their fields")
{
	SceneObject& made = make("nested");
	CHECK(all_mistakes() == "");
	CHECK_FALSE(made.active_self());
	CHECK(made.name == "nested");
	CHECK(made.position() == Vec3{1, 2, 3});
	CHECK(made.scale() == Vec3{0.5f, 0.5f, 0.5f});
	TestBoard& board = *made.get<TestBoard>();
	REQUIRE(board.m_cells.size() == 4);
	CHECK(board.m_cells[2]->m_number == 2);
	CHECK(board.m_cells[2]->m_label->m_text == "red 3");
	CHECK_FALSE(board.m_cells[2]->object().active_self());
	const TestCell& last = *board.m_cells[3];
	CHECK(last.m_inner->m_label->m_text == "red ");
	CHECK(last.m_inner->object().find("deep"));
	CHECK(last.m_label->m_text == "red last");
	CHECK(made.all_in_children<TestSprite>().size() == 1);
	last.object().get<TestFace>()->m_click();
	CHECK(board.picked == 3);
}

TEST_CASE("a template binds records, clips and references by name to the fields of its components")
{
	const Ref<TestWidgetRarity> rarity = make("WidgetRarity").get<TestWidgetRarity>();
	const Ref<TestScreenFortuneWheel> wheel = make("wheel").get<TestScreenFortuneWheel>();
	CHECK(all_mistakes() == "");
	REQUIRE(rarity->m_displays.size() == 2);
	CHECK(rarity->m_displays[0].m_rarities == std::vector{Rarity::Common, Rarity::Uncommon});
	CHECK(rarity->m_displays[0].m_labels[0]->m_text == "Common");
	CHECK(rarity->m_displays[1].m_tweens.size() == 1);
	CHECK(rarity->m_icon->object().get<TestWidgetImage>()->m_sprite == rarity->m_icon);
	CHECK(rarity->m_rarity_stars.size() == 5);

	make("bar"); // Its fields belong to the templates that use it, so none is missing here.
	CHECK(all_mistakes() == "");

	CHECK(make("pop").get<TestMotion>());
	CHECK_FALSE(Loop::current().root().get<TestMotion>());

	CHECK(wheel->m_token_origin->name == "middle");
	CHECK(wheel->m_curve.keys().size() == 3);
	CHECK(wheel->m_animation_clip_start->m_tracks == 2);
	CHECK(wheel->m_animation_clip_start->m_calls.calls("on_reveal"));
	const auto& settings = wheel->object().in_children<TestTweenController>()->m_settings;
	REQUIRE(settings.size() == 2);
	CHECK(&settings[0]->m_tweens[0]->object() == wheel->m_token_origin.get());
	CHECK(settings[1]->m_tweens.size() == 1);
}

TEST_CASE("a data file is loaded as a record whose lists may hold records of several classes")
{
	make("pop_up_that_is_not_there");
	const auto table = load_record<TestPrizeTable>("data/Prizes");
	REQUIRE(table);
	CHECK(all_mistakes() == "data/Prizes.xml:4: TestPrizeTable is no TestPrize\n");
	CHECK(table->m_name == "Autumn");
	CHECK(table->m_chances == std::vector{0.5f, 0.25f});
	REQUIRE(table->m_prizes.size() == 3);
	CHECK(std::dynamic_pointer_cast<TestPrizeCandy>(table->m_prizes[1])->m_level == 2);
	CHECK(table->m_prizes[2]->class_name() == "TestPrizeGem");
	CHECK(table->m_first.m_weight == 2);
	CHECK(load_record<TestPrizeTable>("data/Prizes") == table);
	CHECK_FALSE(load_record<TestPrizeGem>("data/Prizes"));
	CHECK_FALSE(load_record<TestPrizeGem>("data/Nothing"));

	forget_content_mistakes();
	const auto season = load_record<TestSeason>("data/Season");
	CHECK(season->m_table == table);
	CHECK(season->m_extra.size() == 1);
	CHECK(content_mistakes().size() == 2);
}

TEST_CASE("texts follow the language, and a missing text returns its key")
{
	make("pop");
	CHECK(Texts::get("PHRASE_COLLECT") == "Collect\nnow");
	CHECK(Texts::format("LABEL_COUNT", {1, 3}) == "1 of 3");
	Texts::set_language("de-AT");
	CHECK(Texts::get("PHRASE_COLLECT") == "Abholen");
	CHECK(Texts::format("LABEL_COUNT", {1, 3}) == "1 of 3"); // not translated yet
	CHECK(Texts::get("LABEL_NOWHERE") == "LABEL_NOWHERE");
	CHECK(Texts::languages() == std::vector<std::string>{"de", "en"});
	CHECK(load_texts("texts/de")[0].name == "board");
}

TEST_CASE("an asynchronous template load calls back each caller in a later frame, even for a missing file")
{
	make("pop");
	int done = 0;
	for (const char* name : {"nested", "nested", "ui/counter", "ui/nested"})
		Templates::load_async(name, [&] { ++done; });
	CHECK(done == 0);
	for (int i = 0; i < 10'000 && done < 4; ++i) {
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		Loop::current().step(0.01f);
	}
	CHECK(done == 4);
	CHECK(Templates::exists("ui/counter"));
	CHECK_FALSE(Templates::exists("ui/nested"));
}

TEST_CASE("a pool reuses the last returned object that still exists, and a scene change builds its template")
{
	make("pop");
	Templates::change_scene("nested");
	Loop::current().step(0.01f);
	SceneObject& scene = *Loop::current().root().child("nested");
	CHECK(scene.get<TestBoard>()->is_enabled());

	Pool pool;
	SceneObject &first = pool.take("ui/counter", scene), &second = pool.take("ui/counter", scene);
	for (SceneObject* each : {&first, &second, &second}) {
		each->set_active(true);
		each->set_scale(3);
		pool.give_back("ui/counter", *each);
	}
	CHECK(pool.size("ui/counter") == 2);
	second.destroy();
	SceneObject& again = pool.take("ui/counter", scene);
	CHECK(&again == &first);
	CHECK_FALSE(again.active_self());
	CHECK(again.scale() == Vec3{1, 1, 1});
	CHECK(&pool.take("ui/counter", scene) != &second);
}
