// Widgets that show a picture, a rarity, a fan of items, an information bubble or a text with placeholders.
#include "engine/content/templates.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"
#include "game/text/string_cache.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/helpers/ui_localize.h"
#include "game/ui/widgets/widget_fan_layout.h"
#include "game/ui/widgets/widget_feature_info.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_rarity.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

namespace {

struct Fixture {
	UIRoot& root = UIRoot::make(Loop::current().root());
	template<class T> T& make(std::string_view name)
	{
		SceneObject& made = Templates::instantiate(name, root.object());
		made.set_active(true);
		return *made.get<T>();
	}
	template<class T, class V> static void set(T& component, std::string_view field, V value)
	{
		find_field(component, field).template as<V>() = std::move(value);
	}
};

struct TestSelfPopulatingBadge : WidgetEnumDisplay<Rarity> {
	COMPONENT(TestSelfPopulatingBadge, WidgetEnumDisplay<Rarity>)
	std::vector<EnumDisplay<Rarity>*> Displays() override { return {}; }
	void cache_value() override {}
	void refresh() override
	{
		if (++num_refreshes < 10)
			populate(Rarity::Rare); // The limit keeps a failure from overflowing the stack.
	}
	int num_refreshes = 0;
};

std::string s_reports;
void note_report(const std::string& text, const std::string&, LogKind) { s_reports += text; }

int count_active(SceneObject& parent)
{
	int count = 0;
	for (const auto& child : parent.children()) count += child->active_self();
	return count;
}

} // namespace

TEST_CASE_FIXTURE(Fixture, "a picture gets the size that its width, height and aspect ratio settings ask for")
{
	WidgetImage& image = make<WidgetImage>("icon");
	const struct {
		int32_t width, height;
		bool is_clamped, is_free;
		Vec2 size;
	} cases[] = {{200, 0, false, false, {200, 100}}, {200, 0, true, false, {100, 50}},
	             {0, 25, false, false, {50, 25}},    {0, 0, false, false, {100, 50}},
	             {300, 10, false, true, {300, 10}},  {60, 10, false, false, {20, 10}}};
	image.Sprite()->set_size({1, 1}); // not anchored
	set(*image.Sprite(), "picture_size", Vec2{100, 50});
	for (const auto& each : cases) {
		set(image, "is_clamped", each.is_clamped);
		set(image, "is_free_aspect_ratio", each.is_free);
		set(image, "width", each.width);
		image.set_Height(each.height);
		CHECK(image.Sprite()->size().x == each.size.x);
		CHECK(image.Sprite()->size().y == each.size.y);
	}
	on_log_event().add<&note_report>();
	CHECK((!image.set_sprite("no such picture") && image.object().active_self()));
	CHECK(s_reports == "There is no picture no such picture.");
	CHECK((!image.set_sprite("") && !image.object().active_self()));
	CHECK((image.set_sprite("coin") && image.object().active_self()));
}

TEST_CASE_FIXTURE(Fixture, "a rarity badge shows its stars and its name")
{
	StringCache::cache();
	WidgetRarity& widget = make<WidgetRarity>("WidgetRarity");
	SceneObject& stars = *widget.object().children()[0]->children()[0];
	widget.populate(Rarity::Rare, Rarity::Epic);
	Player::step(2);
	CHECK(count_active(stars) == 3);
	CHECK(widget.get(Rarity::Epic) != nullptr);
	const auto shown = widget.object().children()[1]->all_in_children<UILabel>(false);
	REQUIRE(shown.size() == 1);
	CHECK(shown[0]->text() == "Epic");

	widget.object().set_active(false); // The name must still be shown afterwards.
	widget.object().set_active(true);
	CHECK(widget.object().children()[1]->all_in_children<UILabel>(false).size() == 1);
	widget.populate(Rarity::Mythic);
	CHECK(count_active(stars) == 0);
	widget.populate(Rarity::Invalid);
	CHECK(!widget.object().active_self());
}

TEST_CASE_FIXTURE(Fixture, "a rarity that is set on a hidden badge replaces the authored rarity")
{
	StringCache::cache();
	SceneObject& made = Templates::instantiate("WidgetRarity", root.object());
	WidgetRarity& widget = *made.get<WidgetRarity>();
	set(widget, "rarity", Rarity::Rare);
	const auto shown = [&] {
		const auto labels = made.children()[1]->all_in_children<UILabel>(false);
		return labels.size() == 1 ? labels[0]->text() : std::to_string(labels.size()) + " names";
	};
	widget.populate(Rarity::Epic); // shows it for the first time
	CHECK(shown() == "Epic");
	made.set_active(false);
	made.set_active(true);
	CHECK(shown() == "Epic");
}

TEST_CASE_FIXTURE(Fixture, "a badge that populates itself on refresh does so only once below a hidden parent")
{
	SceneObject& parent = make<WidgetImage>("icon").object();
	SceneObject& made = Templates::instantiate("icon", parent);
	made.set_active(true);
	TestSelfPopulatingBadge& badge = made.add<TestSelfPopulatingBadge>();
	badge.populate(Rarity::Rare);
	Player::step(2);
	parent.set_active(false);
	REQUIRE(badge.IsIdle());
	badge.num_refreshes = 0;
	badge.refresh();
	CHECK(badge.num_refreshes == 1);
}

TEST_CASE_FIXTURE(Fixture, "an authored rarity shows its number of stars without a call of populate()")
{
	StringCache::cache();
	SceneObject& made = Templates::instantiate("WidgetRarity", root.object());
	set(*made.get<WidgetRarity>(), "rarity", Rarity::Rare);
	made.set_active(true);
	CHECK(count_active(*made.children()[0]->children()[0]) == 3);
}

TEST_CASE_FIXTURE(Fixture, "a fan layout spreads its items evenly on both sides of the upward direction")
{
	WidgetFanLayout& fan = make<WidgetFanLayout>("WidgetFanLayout");
	set(fan, "radius", 100.f);
	set(fan, "arc_angle_radians_per_num_items", std::vector<float>{2, 2, 2, 1.5707963f});
	fan.populate(3);
	const auto at = [&](size_t i) { return fan.object().children()[i]->position(); };
	CHECK(at(0).x == doctest::Approx(70.71).epsilon(0.001));
	CHECK(at(1).y == doctest::Approx(100));
	CHECK(at(2).x == doctest::Approx(-70.71).epsilon(0.001));
	fan.populate(1); // straight up, whatever the arc
	CHECK(at(0).y == doctest::Approx(100));
	CHECK(count_active(fan.object()) == 1);
	fan.populate(Rarity::Epic);
	CHECK(count_active(fan.object()) == 4);
	fan.populate(Rarity::Invalid);
	CHECK(count_active(fan.object()) == 0);
}

TEST_CASE_FIXTURE(Fixture,
                  "only one information bubble is open at a time, and it closes when a popup is shown")
{
	WidgetFeatureInfo &one = make<WidgetFeatureInfo>("WidgetFeatureInfo"),
	                  &two = make<WidgetFeatureInfo>("WidgetFeatureInfo");
	const auto is_open = [](WidgetFeatureInfo& info) { return count_active(info.object()) == 2; };
	Player::step();
	one.on_button_click();
	CHECK(is_open(one));
	two.on_button_click();
	Player::step(60);
	CHECK((!is_open(one) && is_open(two)));
	PopupBase::on_popup_show_event(nullptr);
	Player::step(60);
	CHECK(!is_open(two));
	two.on_button_click();
	two.object().set_active(false);
	two.object().set_active(true);
	CHECK(!is_open(two));
}

TEST_CASE_FIXTURE(Fixture,
                  "localized texts fill their placeholders with cached names, and follow their changes")
{
	SceneObject& object = root.object().add_child("Text", false);
	UILabel& label = object.add<UILabel>();
	UILocalize& text = object.add<UILocalize>();
	set(text, "key", std::string("LABEL_PROFIT_PER_SECOND")); // "{0}/s"
	set(text, "params", std::vector<std::string>{""});
	set(text, "params_enum", std::vector{LocalizationCacheType::CurrencySoft});
	UILocalize::s_cache[LocalizationCacheType::CurrencySoft] = "Coins";
	object.set_active(true);
	Player::step();
	CHECK(label.text() == "Coins/s");
	UILocalize::s_cache[LocalizationCacheType::CurrencySoft] = "Pearls";
	UILocalize::invoke_localization_cache_changed_event();
	CHECK(label.text() == "Pearls/s");
}
