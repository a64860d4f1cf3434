// The shared pieces of content/ui: colour tones, pressed buttons and closing popups.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_rarity.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

static SceneObject& show_piece(std::string_view name)
{
	SceneObject& made = Templates::instantiate(name, UIRoot::make(Loop::current().root()).object());
	made.set_active(true);
	Player::step(2);
	return made;
}

static int count_shown(SceneObject& object, std::string_view picture)
{
	return int(std::ranges::count(object.all_in_children<UISprite>(/*with_inactive=*/false), picture,
	                              &UISprite::sprite_name));
}

TEST_CASE("each rarity gives an animal's card its own tone and stars")
{
	StringCache::cache();
	SceneObject& card = show_piece("WidgetAnimalInfo");
	const struct {
		Rarity rarity;
		const char* tile;
		int stars;
	} cases[] = {{Rarity::Mythic, "tile_pink", 5},    {Rarity::Common, "tile_slate", 1},
	             {Rarity::Uncommon, "tile_green", 2}, {Rarity::Rare, "tile_blue", 3},
	             {Rarity::Epic, "tile_purple", 4},    {Rarity::Legendary, "tile_orange", 5}};
	for (const auto& c : cases) {
		CAPTURE(c.tile);
		card.in_children<WidgetRarity>()->populate(c.rarity);
		CHECK(count_shown(card, c.tile) == 1);
		CHECK(count_shown(card, "star_won") == c.stars);
	}
}

TEST_CASE("setting a tone on a copy changes neither its original nor parts with a tone of their own")
{
	SceneObject& original = show_piece("family");
	SceneObject& copy = original.copy(*original.parent());
	UIHelper::set_tone(&copy, TierType::Gold);
	CHECK(count_shown(copy, "stage_gold") == 3);
	CHECK(count_shown(copy, "tile_green") == 1);
	CHECK(count_shown(original, "stage_purple") == 3);
}

TEST_CASE("a button moves down with its text while it is pressed, and is grey when it is unavailable")
{
	SceneObject& button = show_piece("button");
	const float rest = button.position().y;
	Player::press(*button.children()[0]);
	CHECK(button.position().y == rest - 4);
	Player::release();
	CHECK(button.position().y == rest);

	const UILabel& label = *button.all_in_children<UILabel>()[0];
	button.get<WidgetButton>()->set_IsAvailable(false);
	CHECK(label.style() == "on_stone");
	button.get<WidgetButton>()->set_IsAvailable(true);
	CHECK(label.style() == "on_green");
}

TEST_CASE("a dismissed popup leaves the stack at once, while its picture still shrinks on the screen")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		PopupManager::show("PopupQuitGame", {UISource::DebugMenu});
		run_for(0.5);
		Screen screen(360, 640);
		UIRoot& root = *Loop::current().root().in_children<UIRoot>();
		const auto is_card_at = [&](int x) {
			root.draw_frame(screen);
			return screen.pixel(x, 336) == 0xFFF8EC; // cream, between the picture and the text
		};
		constexpr int EDGE = 23, INSIDE = 47; // pixels from the left; the card begins at 20
		REQUIRE(is_card_at(EDGE));
		PopupManager::dismiss_all();
		for (int frame = 0; frame < 5; ++frame) Loop::current().step(1 / 60.f);
		CHECK(PopupManager::stack().empty());
		CHECK(!is_card_at(EDGE));
		CHECK(is_card_at(INSIDE));
		run_for(0.15);
		CHECK(!is_card_at(INSIDE));
	});
}
