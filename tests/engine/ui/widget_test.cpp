// Labels, and which panel draws a widget in which order.
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"
#include "engine/ui/widget_color.h"

#include <doctest/doctest.h>

using namespace engine;

namespace {

template<class T> T& add(SceneObject& parent, std::string name = "Object")
{
	return parent.add_child(std::move(name)).add<T>();
}

} // namespace

TEST_CASE("a label stores and splits its text, and hides when it is empty")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UILabel &label = add<UILabel>(root.object()), &companion = add<UILabel>(root.object());

	SUBCASE("a label without colour codes removes texts in brackets")
	{
		label.set_supports_encoding(false);
		const std::pair<const char*, const char*> cases[] = {{"[FF0000]Red[-] one", "Red one"},
		                                                     {"5 ] of [a] 6", "5 ] of [a] 6"},
		                                                     {"open [one", "open [one"},
		                                                     {"[b]", ""}};
		for (const auto& [text, shown] : cases) {
			label.set_text(text);
			CHECK(label.text() == shown);
			CHECK(label.object().active_self() == (shown[0] != 0));
		}
		label.set_supports_encoding(true);
		label.set_text("[b]x");
		label.set_supports_encoding(false);
		CHECK(label.text() == "x");
	}
	SUBCASE("a companion label shows the second half of each text, and never keeps an old one")
	{
		label.set_line_break(&companion);
		const std::array<const char*, 3> cases[] = {{"one two three", "one two", "three"},
		                                            {"a longestword", "a", "longestword"},
		                                            {"single", "single", ""},
		                                            {"", "", ""}};
		for (const auto& [text, first, second] : cases) {
			companion.set_text("old");
			label.set_text(text);
			CHECK(label.text() == first);
			CHECK(companion.text() == second);
		}
	}
	SUBCASE("setting the same text changes nothing, but an empty text always hides the label")
	{
		label.set_text("one");
		label.object().set_active(false);
		label.set_text("one");
		CHECK(!label.object().active_self());
		label.set_text("");
		label.object().set_active(true);
		label.set_text("");
		CHECK(!label.object().active_self());
	}
}

TEST_CASE("panels are sorted by depth, and draw and clip the widgets inside them")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UIPanel &high = add<UIPanel>(root.object(), "High"), &low = add<UIPanel>(root.object(), "Low");
	UIPanel &inner = add<UIPanel>(high.object(), "Inner"), &level = add<UIPanel>(root.object(), "Level");
	high.set_depth(100);
	low.set_depth(20);
	inner.set_depth(101);
	level.set_depth(20);
	CHECK(UIPanel::all() == std::vector<UIPanel*>{&root, &low, &level, &high, &inner});
	high.set_depth(10);
	CHECK(inner.depth() == 11);
	CHECK(UIPanel::all() == std::vector<UIPanel*>{&root, &high, &inner, &low, &level});

	UISprite& sprite = add<UISprite>(high.object());
	CHECK(high.draw_count() == 0); // nothing to show
	sprite.set_sprite_name("coin");
	CHECK(high.draw_count() == 1);
	CHECK(sprite.render_queue() == high.first_queue());

	high.set_size({100, 100});
	high.set_clipping(true);
	const auto is_shown = [&](Vec3 place) {
		return sprite.panel()->shows(high.object().world().apply(place));
	};
	CHECK(is_shown({40, 0}));
	CHECK(!is_shown({60, 0}));
	high.set_clip_offset({20, 0});
	CHECK(is_shown({60, 0}));

	sprite.object().set_parent(low.object());
	CHECK(is_shown({200, 0}));
	CHECK(high.draw_count() == 0);
	CHECK(low.draw_count() == 1);
	low.object().set_active(false);
	CHECK(low.draw_count() == 0);
	CHECK(sprite.render_queue() == -1);
}

TEST_CASE("widgets are drawn in the order of their siblings and depths, also after a change")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UIWidget &a = add<UIWidget>(root.object()), &b = add<UIWidget>(root.object());
	CHECK(root.widgets() == std::vector<UIWidget*>{&root, &a, &b});
	b.object().set_sibling_index(0);
	CHECK(root.widgets() == std::vector<UIWidget*>{&root, &b, &a});
	b.set_depth(1);
	CHECK(root.widgets() == std::vector<UIWidget*>{&root, &a, &b});
}

TEST_CASE("UIWidgetColor passes its colour and alpha on to its widgets")
{
	struct FieldSetter : FieldVisitor {
		UIWidget* target;
		void field(std::string_view name, Field field) override
		{
			if (name == "m_widgets") field.append().as<AnyRef>() = AnyRef(target);
			if (name == "m_colors_original") field.append().as<Color>() = {1, 0, 0, 1};
			if (name == "is_multiplicative") field.as<bool>() = true;
		}
	} setter;
	SceneObject& root = Loop::current().root();
	UIWidgetColor& source = add<UIWidgetColor>(root);
	setter.target = &add<UIWidget>(root);
	source.visit_fields(setter);
	source.set_color({0.5f, 0.5f, 0.5f, 0.5f});
	CHECK(setter.target->color() == Color{0.5f, 0, 0, 0.5f});
	source.set_alpha(1);
	CHECK(setter.target->alpha() == 1);
}
