#include "tests/support/player.h"

#include "engine/core/loop.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_camera.h"

using namespace engine;

static Input& input() { return Input::current(); }

void Player::step(int frames, float delta)
{
	while (frames-- > 0) Loop::current().step(delta);
}

Vec2 Player::place_of(const SceneObject& object)
{
	return UICamera::of(object.layer).world_to_view(object.world_position()).xy();
}

void Player::press(Vec2 place)
{
	input().press(place);
	step();
}

void Player::move(Vec2 place, int frames)
{
	const Vec2 start = View::main().to_units(input().pointer());
	for (int i = 1; i <= frames; ++i) {
		input().move(lerp(start, place, float(i) / float(frames)));
		step();
	}
}

void Player::release()
{
	input().release();
	step();
}

void Player::click(Vec2 place)
{
	press(place);
	release();
}

void Player::drag(Vec2 from, Vec2 to, int frames)
{
	press(from);
	move(to, frames);
	release();
}

void Player::tap(Key key)
{
	input().key(key, true);
	input().key(key, false);
	step();
}

void Player::type(const std::string& text)
{
	input().type(text);
	step();
}
