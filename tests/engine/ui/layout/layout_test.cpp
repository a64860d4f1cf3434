// The positions and sizes of widgets.
#include "engine/content/templates.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"

#include <doctest/doctest.h>

#include <filesystem>

using namespace engine;

namespace {

struct Places {
	Places()
	{
		static const std::string root = std::filesystem::path(content_folder()).parent_path();
		set_content_folder(root + "/tests/engine/ui/files");
		screen = &Templates::instantiate("places", UIRoot::make(Loop::current().root()).object());
		screen->set_active(true);
		step();
	}
	static void step() { Loop::current().step(0.02f); }
	UIWidget& operator[](std::string_view name) const { return *screen->find(name)->get<UIWidget>(); }
	// Returns the widget's bounds, measured from the left and upper edge of its parent.
	Rect rect(std::string_view name) const
	{
		const UIWidget& widget = (*this)[name];
		const Rect own = widget.rect(), around = widget.above()->rect();
		const Vec3 at = widget.object().position();
		return {at.x + own.x - around.x, around.y + around.height - (at.y + own.y + own.height), own.width,
		        own.height};
	}
	SceneObject* screen;
};

} // namespace

TEST_CASE("widgets get the positions and sizes that their template gives them")
{
	const Places places;
	const std::pair<const char*, Rect> expected[] = {
	    {"fills", {0, 0, 400, 200}},        {"centred", {150, 75, 100, 50}},
	    {"at_left_top", {10, 20, 100, 50}}, {"at_right_bottom", {290, 170, 100, 50}},
	    {"stretched", {10, 0, 360, 40}},    {"nudged", {150, 72, 100, 50}},
	    {"rest", {0, 150, 400, 50}},        {"growing", {0, 90, 100, 20}},
	    {"square", {100, 0, 200, 200}},     {"square_at_right", {195, 0, 200, 200}},
	    {"one_number", {180, 80, 40, 40}},  {"row", {0, 0, 100, 40}},
	    {"in_row_1", {5, 10, 30, 20}},      {"in_row_2", {45, 0, 50, 40}},
	    {"full_row", {0, 180, 400, 20}},    {"behind", {350, 0, 50, 20}},
	    {"grid", {155, 60, 90, 80}},        {"cell_1", {10, 0, 30, 20}},
	    {"cell_3", {0, 40, 50, 40}},        {"low", {15, 40, 10, 10}},
	    {"high", {15, 10, 10, 10}},         {"behind_text", {70, 5, 30, 20}},
	    {"ring", {140, 40, 120, 120}},      {"on_ring", {50, 0, 20, 20}},
	};
	for (const auto& [name, rect] : expected) {
		INFO(name);
		const Rect found = places.rect(name);
		CHECK(found.x == doctest::Approx(rect.x));
		CHECK(found.y == doctest::Approx(rect.y));
		CHECK(found.width == doctest::Approx(rect.width));
		CHECK(found.height == doctest::Approx(rect.height));
	}
}

TEST_CASE("layout follows later changes, and keeps positions that code has set")
{
	const Places places;

	SUBCASE("neighbours in a row make room for a longer text, and close the gap of an empty one")
	{
		const float before = places.rect("after_text").x;
		places["text"].object().get<UILabel>()->set_text("One and more");
		places.step();
		CHECK(places.rect("after_text").x > before + 50);
		CHECK(places.rect("texts").width == doctest::Approx(places.rect("after_text").x + 20));
		places["text"].object().get<UILabel>()->set_text("");
		places.step();
		CHECK(places.rect("after_text").x == 0);
	}
	SUBCASE("a text across its parent has the height of its lines from the start")
	{
		const float before = places.rect("text_across").height;
		places["text_across"].update_anchors();
		CHECK(places.rect("text_across").height == before);
	}
	SUBCASE("a widget that code has moved keeps that offset when its parent is resized")
	{
		UIWidget& box = places["at_right_bottom"];
		box.object().set_position(box.object().position() + Vec3{0, 30});
		places["parent"].set_size({500, 200});
		places.step();
		CHECK(places.rect("at_right_bottom").x == doctest::Approx(390));
		CHECK(places.rect("at_right_bottom").y == doctest::Approx(140));
	}
	SUBCASE("a widget grows from its pivot, and its touch area grows with it")
	{
		UIWidget& bar = places["growing"];
		const auto& area = bar.object().add<BoxCollider2D>();
		bar.set_width(300);
		places.step();
		CHECK(places.rect("growing").x == 0);
		CHECK(area.size().x == 300);
		CHECK(area.center().x == 150);
	}
	SUBCASE("a widget moved to another parent keeps its world position, unless it is anchored to an edge")
	{
		UIWidget &free = places["centred"], &held = places["at_left_top"], &target = places["fills"];
		target.object().set_position({100, 0});
		const float before = free.object().world_position().x;
		free.object().set_parent(target.object());
		held.object().set_parent(target.object());
		places.step();
		CHECK(free.object().world_position().x == doctest::Approx(before));
		CHECK(places.rect("at_left_top").x == 10);
	}
	SUBCASE("a copied widget has the position of the original")
	{
		const SceneObject& original = places["at_left_top"].object();
		const SceneObject& copy = original.copy(places["parent"].object());
		places.step();
		CHECK(copy.position() == original.position());
	}
	SUBCASE("a container lays out its children in three frames, and again only on request")
	{
		UIGrid& grid = *places["grid"].object().get<UIGrid>();
		SceneObject& cell = places["cell_1"].object();
		const Vec3 place = cell.position();
		const auto is_laid_out = [&] {
			cell.set_position({});
			places.step();
			return cell.position() == place;
		};
		places.step(); // the third frame
		CHECK(!is_laid_out());
		grid.repositionNow(true);
		CHECK(cell.position() == place);
		CHECK(is_laid_out());
		CHECK(is_laid_out());
		CHECK(!is_laid_out());
	}
	SUBCASE("a loose container never moves its children")
	{
		places["grid"].object().get<UIGrid>()->set_loose(true);
		places["cell_1"].object().set_position({5, 5});
		const Vec3 before = places["cell_2"].object().position();
		places["cell_2"].set_size({90, 90});
		places["grid"].set_size({300, 300});
		places.step();
		CHECK(places["cell_2"].object().position() == before);
		CHECK(places["cell_1"].object().position() == Vec3{5, 5});
	}
}
