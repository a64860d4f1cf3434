// ScrollViewLayout, which shows long lists with a few rows.
#include "engine/content/templates.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/scroll_view.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/lists/screen_scrollable.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>
#include <filesystem>
#include <random>

using namespace game;
using engine::Loop;

namespace {

struct Number : ISortable {
	explicit Number(int32_t number) : number(number) {}
	int32_t SortOrder() const override { return number; }
	int32_t get_sort_int(SortType) const override { return number; }
	std::string get_sort_string(SortType) const override { return {}; }
	int32_t number;
};

struct TestRow : WidgetScrollable {
	COMPONENT(TestRow, WidgetScrollable)
	Entry Data() const override { return m_data; }
	void populate(const Entry& data) override { m_data = data; }
	Entry m_data;
};

struct TestList : UIBase {
	COMPONENT(TestList, UIBase)
};

ScrollViewLayout::Entries numbers(int32_t count)
{
	ScrollViewLayout::Entries entries;
	for (int32_t i = 0; i < count; ++i) entries.push_back(std::make_shared<Number>(i));
	return entries;
}

struct HidingRow : TestRow {
	COMPONENT(HidingRow, TestRow)
	void populate(const Entry& data) override
	{
		TestRow::populate(data);
		data ? show() : dismiss();
	}
};

struct TestListScreen : ScreenScrollable {
	COMPONENT(TestListScreen, ScreenScrollable)
	Entries build_data() override
	{
		IsDataDirty = false;
		return numbers(50);
	}
};

void step(int frames)
{
	for (int i = 0; i < frames; ++i) Loop::current().step(1 / 60.f);
}

float seconds_until_idle(const ScrollViewLayout& list, float delta)
{
	int frames = 0;
	for (; list.IsBusy() && frames < 9000; ++frames) Loop::current().step(delta);
	return float(frames) * delta;
}

// Checks that the rows show consecutive entries, each row directly below the previous one.
void check_rows(ScrollViewLayout& list)
{
	const auto& rows = list.Rows();
	for (size_t i = 1; i < rows.size(); ++i) {
		if (!rows[i]->Data()) continue;
		CHECK(rows[i]->Data()->SortOrder() == rows[i - 1]->Data()->SortOrder() + 1);
		CHECK(rows[i]->object().position().y ==
		      doctest::Approx(rows[i - 1]->object().position().y - float(list.CellHeight())));
	}
}

} // namespace

TEST_CASE("a few rows show every entry of a long list in the right place")
{
	const std::filesystem::path house = std::filesystem::path(engine::content_folder()).parent_path();
	engine::set_content_folder(house.string() + "/tests/game/ui/lists/files");
	engine::UIRoot& root = engine::UIRoot::make(Loop::current().root());
	engine::SceneObject& object = engine::Templates::instantiate("TestList", root.object());
	object.set_active(true);
	ScrollViewLayout& list = *object.in_children<ScrollViewLayout>();
	list.setup(object.get<TestList>().get(), {});
	step(3);
	list.rebuild(numbers(50));
	step(5);
	REQUIRE(list.Rows().size() == 6);
	check_rows(list);

	const auto scroll = [&](size_t index, float delta) {
		list.scroll_to_data(list.Data()[index]);
		return seconds_until_idle(list, delta);
	};
	const auto line_up = [&](float delta) {
		object.in_children<engine::UIScrollView>()->MoveRelative({0, 45});
		list.snap_to_data(list.ClosestData());
		return seconds_until_idle(list, delta);
	};
	const float usual = scroll(20, 1 / 60.f), usual_line_up = line_up(1 / 60.f);
	CHECK(scroll(0, 1 / 240.f) == doctest::Approx(usual).epsilon(0.1));
	CHECK(line_up(1 / 240.f) > usual_line_up / 2); // Both also take some frames to settle.

	std::mt19937 random(7);
	for (int i = 0; i < 40; ++i) {
		if (i % 10 == 9) list.update_data(numbers(int32_t(10 + random() % 50)));
		const auto entry = list.Data()[random() % list.Data().size()];
		if (i % 3 == 0)
			list.scroll_to_data(entry);
		else
			list.snap_to_data(entry);
		for (int frames = 0; list.IsBusy() && frames < 2000; ++frames) step(1);
		CHECK_FALSE(list.IsBusy());
		INFO(i);
		CHECK(list.ClosestData() == entry);
		check_rows(list);
	}

	list.snap_to_data(list.Data().back());
	step(200);
	list.update_data(numbers(7)); // much shorter than before
	step(100);
	CHECK(list.Rows().back()->Data()->SortOrder() == 6);
	check_rows(list);
	list.update_data(numbers(3)); // fewer than there are rows
	step(100);
	CHECK(list.Rows().front()->Data()->SortOrder() == 0);
	CHECK(list.Rows().back()->Data() == nullptr);
	list.snap_to_data(std::make_shared<Number>(1)); // an entry of another list
	step(10);
	CHECK_FALSE(list.IsBusy());
}

TEST_CASE("a screen's list scrolls to each of its entries, and keeps its position when it is rebuilt")
{
	const std::filesystem::path house = std::filesystem::path(engine::content_folder()).parent_path();
	engine::set_content_folder(house.string() + "/tests/game/ui/lists/files");
	engine::UIRoot& root = engine::UIRoot::make(Loop::current().root());
	TestListScreen& screen =
	    *engine::Templates::instantiate("TestListScreen", root.object()).get<TestListScreen>();
	ScrollViewLayout& list = *screen.object().get<ScrollViewLayout>();
	// Waits until the list has stopped, and returns the row's distance from the centre marker.
	const auto offset_of = [&](int32_t index) {
		for (int frames = 0; list.IsBusy() && frames < 2000; ++frames) step(1);
		REQUIRE_FALSE(list.IsBusy());
		REQUIRE(list.get_widget(index));
		return std::abs(Player::place_of(list.get_widget(index)->object()).y -
		                Player::place_of(*list.Center()).y);
	};
	ScreenBase::register_on_show([](ScreenBase&) {});
	screen.show({UISource::DebugMenu});
	step(10);
	CHECK(offset_of(0) <= 1);
	screen.snap_to_data(list.Data().back());
	CHECK(offset_of(49) <= 1);
	screen.scroll_to_data(list.Data()[34]);
	CHECK(offset_of(34) <= 1);

	list.rebuild(numbers(50));
	CHECK(list.ClosestData()->SortOrder() == 34); // in the same frame
	screen.set_dirty();
	screen.refresh();
	CHECK(offset_of(34) <= 1);
	CHECK(list.get_widget(50) == nullptr);

	screen.scroll_to_data(list.Data().back()); // The mouse wheel interrupts this.
	engine::Input::current().move({0, 0});
	for (int frame = 0; frame < 120; ++frame) {
		if (frame < 60 && frame % 3 == 0) engine::Input::current().scroll(1);
		step(1);
		REQUIRE(Player::place_of(list.Rows().front()->object()).y + 50 >= 150); // the window is full
		REQUIRE(Player::place_of(list.Rows().back()->object()).y - 50 <= -150);
	}
	step(60);
	CHECK_FALSE(list.IsBusy());
	CHECK(list.ClosestData()->SortOrder() < 16);
}
