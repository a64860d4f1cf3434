// Content files become objects and records, and each mistake in them is told with its line.
#include "engine/content/element.h"
#include "engine/content/mistakes.h"
#include "engine/content/pool.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/callback_list.h"
#include "engine/core/content_folder.h"
#include "engine/core/curve.h"
#include "engine/core/loop.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <filesystem>
#include <set>
#include <thread>

using namespace engine;

namespace {

// ---- Small stand-ins for the toolkit and for the game's classes

struct Face : Component { // a label, an image or a touched thing
	COMPONENT(Face, Component)
	std::string m_text, m_sprite;
	CallbackList m_click;
	FIELDS(m_text, m_sprite, m_click)
};
struct UILabel : Face {
	COMPONENT(UILabel, Face)
};
struct Sprite : Face {
	COMPONENT(Sprite, Face)
};
struct Motion : Component {
	COMPONENT(Motion, Component)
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
	object.add<UILabel>().m_text = attributes.text("text");
}
void make_image(SceneObject& object, Attributes& attributes)
{
	object.add<Sprite>().m_sprite = known(attributes, "sprite", {"gem", "coin", "gift", "star"});
}
Component* make_tween(SceneObject& around, Attributes& attributes)
{
	for (const char* name : {"scale", "time", "turn", "curve", "loop"}) attributes.text(name);
	return &around.add<Motion>();
}
Component* make_clip(SceneObject& around, Attributes& attributes)
{
	Motion& clip = around.add<Motion>();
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
	const Ref<Face> face = object.get<Face>();
	return face ? &face->m_click : &object.add<Face>().m_click;
}
const auto s_toolkit = [] {
	const auto plain = [](SceneObject&, Attributes& attributes) { take_look(attributes); };
	for (const char* name : {"panel", "row", "ring", "space"}) add_element_kind({name, plain});
	add_element_kind({"label", make_label});
	add_element_kind({"image", make_image});
	add_element_kind({"tween", nullptr, make_tween});
	add_element_kind({"clip", nullptr, make_clip});
	add_common_attributes(take_place);
	set_moments(find_click);
	return 0;
}();

struct WidgetButton : Component {
	COMPONENT(WidgetButton, Component)
	Ref<Face> m_button_default, m_button_unavailable;
	Ref<SceneObject> m_display_default, m_display_unavailable;
	FIELDS(m_button_default, m_button_unavailable, m_display_default, m_display_unavailable)
	void on_click() {}
	void on_unavailable_click() {}
	ACTIONS(on_click, on_unavailable_click)
};
struct PopupDailyReward : Component {
	COMPONENT(PopupDailyReward, Component)
	std::vector<Ref<Motion>> m_tweens_show;
	std::vector<Ref<WidgetButton>> m_widgets_button_dismiss;
	Ref<SceneObject> m_display_available;
	Ref<UILabel> m_label_timer;
	FIELDS(m_tweens_show, m_widgets_button_dismiss, m_display_available, m_label_timer)
	void on_dismiss_click() {}
	void on_claim_click() {}
	ACTIONS(on_dismiss_click, on_claim_click)
};
struct WidgetDailyReward : Component {
	COMPONENT(WidgetDailyReward, Component)
	int32_t m_day = 0;
	std::vector<Ref<UILabel>> m_labels;
	FIELDS(m_day, m_labels)
};
struct WidgetCurrency : Component {
	COMPONENT(WidgetCurrency, Component)
	Ref<SceneObject> m_flyoff_destination;
	FIELDS(m_flyoff_destination)
};

struct Cell : Component {
	COMPONENT(Cell, Component)
	int32_t m_number = -1;
	Ref<UILabel> m_label;
	Ref<Cell> m_inner;
	FIELDS(m_number, m_label, m_inner)
};
struct Board : Component {
	COMPONENT(Board, Component)
	std::vector<Ref<Cell>> m_cells;
	Ref<SceneObject> m_planned;
	FIELDS(m_cells, m_planned)
	int picked = 0;
	void on_pick() { ++picked; }
	void on_add(int32_t more) { picked += more; }
	ACTIONS(on_pick, on_add)
};

ENUM(Rarity, Invalid = -1, Common, Uncommon, Rare, Epic, Legendary)
struct RarityDisplay : Record {
	RECORD(RarityDisplay, Record)
	std::vector<Rarity> m_rarities;
	std::vector<Ref<UILabel>> m_labels;
	std::vector<Ref<SceneObject>> m_targets;
	std::vector<Ref<Motion>> m_tweens;
	FIELDS(m_rarities, m_labels, m_targets, m_tweens)
};
struct WidgetRarity : Component {
	COMPONENT(WidgetRarity, Component)
	std::string m_icon_prefix;
	Ref<Sprite> m_icon;
	std::vector<RarityDisplay> m_displays; // by value: the list moves them
	std::vector<Ref<Sprite>> m_rarity_stars;
	Ref<SceneObject> m_grid_stars;
	FIELDS(m_icon_prefix, m_icon, m_displays, m_rarity_stars, m_grid_stars)
};
struct WidgetImage : Component {
	COMPONENT(WidgetImage, Component)
	Ref<Sprite> m_sprite;
	FIELDS(m_sprite)
};
struct ScreenFortuneWheel : Component {
	COMPONENT(ScreenFortuneWheel, Component)
	int32_t m_min_rotations = 0;
	Curve m_curve;
	Ref<SceneObject> m_token_origin;
	std::vector<Ref<Sprite>> m_slots;
	Ref<Motion> m_animation_clip_start;
	Ref<Component> m_controller_won;
	FIELDS(m_min_rotations, m_curve, m_token_origin, m_slots, m_animation_clip_start, m_controller_won)
	void on_reveal() {}
	ACTIONS(on_reveal)
};
struct TweenSettings : Record {
	RECORD(TweenSettings, Record)
	std::vector<Ref<Motion>> m_tweens;
	std::string m_sound_type;
	float m_delay = 0;
	FIELDS(m_tweens, m_sound_type, m_delay)
};
struct TweenController : Component {
	COMPONENT(TweenController, Component)
	std::vector<std::shared_ptr<TweenSettings>> m_settings;
	FIELDS(m_settings)
};

struct Prize : Record {
	RECORD(Prize, Record)
	int32_t m_amount = 0;
	FIELDS(m_amount)
};
struct PrizeCandy : Prize {
	RECORD(PrizeCandy, Prize)
	int32_t m_level = 0;
	FIELDS(m_level)
};
struct PrizeGem : Prize {
	RECORD(PrizeGem, Prize)
};
struct PrizeWeight : Record {
	RECORD(PrizeWeight, Record)
	double m_weight = 1;
	FIELDS(m_weight)
};
struct PrizeTable : Record {
	RECORD(PrizeTable, Record)
	std::string m_name;
	std::vector<float> m_chances;
	std::vector<std::shared_ptr<Prize>> m_prizes;
	PrizeWeight m_first;
	FIELDS(m_name, m_chances, m_prizes, m_first)
};

SceneObject& make(std::string_view name)
{
	static const bool s_is_set = [] {
		const auto house = std::filesystem::path(content_folder()).parent_path();
		set_content_folder(house / "tests/engine/content/files");
		return true;
	}();
	(void)s_is_set;
	return Templates::instantiate(name, Loop::current().root());
}

std::string all_mistakes()
{
	std::string all;
	for (const std::string& mistake : content_mistakes()) all += mistake + "\n";
	return all;
}

} // namespace

TEST_CASE("every mistake is told with its line, and the rest is built")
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
	                                                        {"8: ", "trophie"},
	                                                        {"9: ", "buton"},
	                                                        {"10: ", "display_availible"},
	                                                        {"10: ", "on_clame_click"},
	                                                        {"11: ", "label_timer"},
	                                                        {"12: ", "display_available"},
	                                                        {"13: ", "nowhere"},
	                                                        {"14: ", "boddy"},
	                                                        {"14: ", "gren"}};
	for (const auto& [line, what] : expected) {
		CAPTURE(what);
		CHECK(std::ranges::count_if(content_mistakes(), [&](const std::string& mistake) {
			      return mistake.starts_with(std::string("mistakes.xml:") + line) &&
			             mistake.find(what) != mistake.npos;
		      }) == 1);
	}
	const size_t count = content_mistakes().size();
	CHECK(count == std::size(expected) + 1); // and one in the list of planned classes
	CHECK(popup.name == "mistakes");
	CHECK(popup.get<PopupDailyReward>()->m_tweens_show.size() == 1); // the entrance that every popup has
	make("mistakes");
	CHECK(content_mistakes().size() == count); // each is told once
}

TEST_CASE("parts, repeats, contents and calls make a tree whose fields are filled")
{
	SceneObject& made = make("nested");
	CHECK(all_mistakes() == "planned_classes.txt:3: WidgetCurrency exists: take it off this list\n");
	CHECK_FALSE(made.active_self());
	CHECK(made.name == "nested");
	CHECK(made.position() == Vec3{1, 2, 3});
	Board& board = *made.get<Board>();
	REQUIRE(board.m_cells.size() == 4);
	CHECK(board.m_cells[2]->m_number == 2);
	CHECK(board.m_cells[2]->m_label->m_text == "red 3");
	CHECK_FALSE(board.m_cells[2]->object().active_self());
	const Cell& last = *board.m_cells[3];
	CHECK(last.m_inner->m_label->m_text == "red ");
	CHECK(last.m_inner->object().find("deep"));
	CHECK(last.m_label->m_text == "red last");
	CHECK(board.m_planned->name == "planned");
	CHECK(made.all_in_children<Sprite>().size() == 1);
	last.object().get<Face>()->m_click();
	CHECK(board.picked == 3);
}

TEST_CASE("records, clips and references by name are bound")
{
	const Ref<WidgetRarity> rarity = make("WidgetRarity").get<WidgetRarity>();
	const Ref<ScreenFortuneWheel> wheel = make("wheel").get<ScreenFortuneWheel>();
	CHECK(all_mistakes() == "");
	REQUIRE(rarity->m_displays.size() == 2);
	CHECK(rarity->m_displays[0].m_rarities == std::vector{Rarity::Common, Rarity::Uncommon});
	CHECK(rarity->m_displays[0].m_labels[0]->m_text == "Common");
	CHECK(rarity->m_displays[1].m_tweens.size() == 1);
	CHECK(rarity->m_icon->object().get<WidgetImage>()->m_sprite == rarity->m_icon);
	CHECK(rarity->m_rarity_stars.size() == 5);

	CHECK(wheel->m_token_origin->name == "middle");
	CHECK(wheel->m_curve.keys().size() == 3);
	CHECK(wheel->m_animation_clip_start->m_tracks == 2);
	CHECK(wheel->m_animation_clip_start->m_calls.calls("on_reveal"));
	const auto& settings = wheel->object().in_children<TweenController>()->m_settings;
	REQUIRE(settings.size() == 2);
	CHECK(&settings[0]->m_tweens[0]->object() == wheel->m_token_origin.get());
	CHECK(settings[1]->m_tweens.size() == 1);
}

TEST_CASE("a data file is a record with lists of mixed records")
{
	make("pop_up_that_is_not_there");
	const auto table = load_record<PrizeTable>("data/Prizes");
	REQUIRE(table);
	CHECK(all_mistakes() == "data/Prizes.xml:4: PrizeTable is no Prize\n");
	CHECK(table->m_name == "Autumn");
	CHECK(table->m_chances == std::vector{0.5f, 0.25f});
	REQUIRE(table->m_prizes.size() == 3);
	CHECK(std::dynamic_pointer_cast<PrizeCandy>(table->m_prizes[1])->m_level == 2);
	CHECK(table->m_prizes[2]->class_name() == "PrizeGem");
	CHECK(table->m_first.m_weight == 2);
	CHECK(load_record<PrizeTable>("data/Prizes") == table);
	CHECK_FALSE(load_record<PrizeGem>("data/Prizes"));
	CHECK_FALSE(load_record<PrizeGem>("data/Nothing"));
}

TEST_CASE("texts follow the language, and a missing one gives its key")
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

TEST_CASE("a file is read on another thread once for all who wait for it, and told in a later frame")
{
	make("pop");
	int done = 0;
	for (const char* name : {"nested", "nested", "ui/counter", "ui/nested"})
		Templates::load_async(name, [&] { ++done; });
	CHECK(done == 0);
	for (int i = 0; i < 1000 && done < 4; ++i) {
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		Loop::current().step(0.01f);
	}
	CHECK(done == 4);
	CHECK(Templates::exists("ui/counter"));
	CHECK_FALSE(Templates::exists("ui/nested"));
}

TEST_CASE("a pool gives back the last one that is alive, and a scene file becomes the scene")
{
	make("pop");
	Templates::change_scene("nested");
	Loop::current().step(0.01f);
	SceneObject& scene = *Loop::current().root().child("nested");
	CHECK(scene.get<Board>()->is_enabled());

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
