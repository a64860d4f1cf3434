// Opens pages from pages by touch, and taps the buttons of each. What a button does may depend on the pages
// that lie hidden beneath it, so each tap is made in a process that is forked from the game at that very
// place.
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "game/shop/product_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/child_process.h"
#include "tests/support/failed_checks.h"
#include "tests/support/player.h"
#include "tests/support/touch_targets.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <iterator>
#include <set>
#include <sys/wait.h>

using namespace game;

namespace {

using Names = std::set<std::string>;

bool has_quit() { return engine::Loop::current().is_quitting(); }

Names find_shown_pieces()
{
	Names names;
	const auto add = [&](const auto& stack) {
		for (const auto& piece : stack)
			if (piece && !piece->IsTombstoned()) names.emplace(piece->class_name());
	};
	add(ScreenManager::stack());
	add(PopupManager::stack());
	return names;
}

// Returns the screens and popups that the tap opens. Fails if one of them closes again by itself.
Names tap_and_watch(const TouchTarget& button)
{
	constexpr int NUM_FRAMES = 15;
	const Names before = find_shown_pieces();
	Names opened;
	Player::click(button.place);
	for (int frame = 0; frame < NUM_FRAMES && !has_quit(); ++frame) {
		const Names now = find_shown_pieces();
		for (const std::string& name : opened)
			if (!now.contains(name)) FAIL(name << " opened, and closed again by itself");
		std::ranges::set_difference(now, before, std::inserter(opened, opened.end()));
		Player::step(1, 0.1f);
	}
	return opened;
}

// Returns the grey button that the touch reaches, or null if it reaches one that is available.
WidgetButton* find_grey_button(const TouchTarget& target)
{
	for (engine::SceneObject* object = target.object.get(); object; object = object->parent())
		if (const auto button = object->get<WidgetButton>())
			return button->IsAvailable() ? nullptr : button.get();
	return nullptr;
}

// Taps a grey button, which must say why it is grey, open something, or be a switch that is now on.
void check_answer(const TouchTarget& target, const WidgetButton& button)
{
	const Names before = find_shown_pieces();
	Player::click(target.place);
	run_for(0.4);
	CHECK((button.IsAvailable() || hud_test::flying_texts() != "" || find_shown_pieces() != before));
}

void try_buttons(const std::string& way, int num_pages_left);

void try_button(const TouchTarget& target, const std::string& way, int num_pages_left)
{
	INFO(way, ": ", target.name);
	if (const WidgetButton* const grey = find_grey_button(target)) return check_answer(target, *grey);
	const Names opened = tap_and_watch(target);
	const std::string next = way + "/" + (opened.empty() ? "" : *opened.begin());
	if (num_pages_left > 0 && !has_quit() && std::filesystem::create_directory(next))
		try_buttons(next, num_pages_left - 1);
}

// `way` is a folder: each page gets one within that of the page from which it was opened, and is tried once
// there.
void try_buttons(const std::string& way, int num_pages_left)
{
	// The upper bar leads where the lower one does, and on the last pages both were tried before.
	const std::string_view left_out = num_pages_left > 0 ? "HUDTop" : "HUD";
	engine::Random random(1);
	const std::vector<TouchTarget> targets = find_touch_targets(random);
	REQUIRE_FALSE(targets.empty());
	Names tapped;
	for (const TouchTarget& target : targets) {
		if (!target.is_button || target.name.starts_with(left_out) || !tapped.insert(target.name).second)
			continue;
		std::fflush(nullptr);
		const pid_t child = fork_child();
		if (child == 0) {
			try {
				try_button(target, way, num_pages_left);
			} catch (...) { // a failed check, already reported
			}
			std::fflush(nullptr);
			_exit(failed_checks() > 0);
		}
		int status = 0;
		REQUIRE((waitpid(child, &status, 0) == child && status == 0));
	}
}

} // namespace

TEST_CASE("what a button opens stays open, whichever pages led to the button, and grey ones answer")
{
	GameFolder folder;
	folder.play([&] {
		festival::start_on(0);
		ProductManager::set_IsShopUnlocked(true);
		PlayerManager::set_Level(20);
		run_to_habitat();
		unlock_festivals();
		run_for(3);
		const std::string way = folder.path() + "/ways";
		std::filesystem::create_directory(way);
		try_buttons(way, /*num_pages_left=*/2);
	});
}
