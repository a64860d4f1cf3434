// The touch components that a template can contain.
#include "engine/content/templates.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/motion/animation.h"
#include "engine/motion/tween.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/scroll_view.h"
#include "engine/ui/touch/text_input.h"
#include "engine/ui/touch/toggle.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

#include <filesystem>

using namespace engine;

namespace {

struct TouchedPiece : Component {
	COMPONENT(TouchedPiece, Component)
	Ref<UIScrollView> m_view;
	Ref<UIToggleTriState> m_toggle;
	Ref<UIInput> m_input;
	std::vector<Ref<SceneObject>> m_rows;
	Ref<SceneObject> m_held, m_candy;
	std::vector<Ref<Tween>> m_tweens;
	Ref<AnimationClip> m_clip;
	FIELDS(m_view, m_toggle, m_input, m_rows, m_held, m_candy, m_tweens, m_clip)

	std::string log;
	void note(const std::string& word) { log += word + " "; } // called by the template
	ACTIONS(note)
};

void check_touches(TouchedPiece& piece)
{
	const auto take_log = [&] { return std::exchange(piece.log, {}); };
	piece.object().set_active(true);
	Player::step(5);
	CHECK(take_log() == "");

	Player::click(*piece.m_rows[1]);
	Player::drag({0, 0}, {0, 210}, 20);
	Player::step(120);
	CHECK(take_log() == "row rest ");
	CHECK(Player::place_of(*piece.m_rows[0]).y > 400);

	Player::click(piece.m_toggle->object());
	CHECK(piece.m_toggle->State() == true);
	Player::click(piece.m_input->object());
	Player::type("Too long");
	Player::tap(Key::Return);
	CHECK(piece.m_input->text() == "Too l");
	CHECK(piece.m_held->scale().x > 1); // its tween plays by itself
	Player::click(*piece.m_held);
	CHECK(take_log() == "toggle name press release click ");

	CHECK(play(piece.m_tweens) == doctest::Approx(0.3));
	CHECK(Player::place_of(*piece.m_candy).y == doctest::Approx(-460));
	Player::step(30);
	Player::drag(Player::place_of(*piece.m_candy), {0, 0});
	CHECK(take_log() == "drag drop ");

	const float x = piece.m_toggle->object().position().x;
	Animation& animation = piece.m_candy->add<Animation>();
	CHECK(animation.play("clip"));
	Player::step(40);
	CHECK(take_log() == "reveal ");
	CHECK(piece.m_candy->euler().z == doctest::Approx(90));
	CHECK(piece.m_toggle->object().position().x == doctest::Approx(x + 50));
	piece.object().set_active(false);
}

} // namespace

TEST_CASE("the touch components of a template work, and so do those of a copy of its object")
{
	set_content_folder(std::filesystem::path(content_folder()).parent_path() / "tests/engine/ui/files");
	SceneObject& root = UIRoot::make(Loop::current().root()).object();
	SceneObject& first = Templates::instantiate("touched", root);
	SceneObject& second = first.copy(root);
	check_touches(*first.get<TouchedPiece>());
	check_touches(*second.get<TouchedPiece>());
}
