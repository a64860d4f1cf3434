#include "tests/support/film.h"

#include "engine/core/loop.h"
#include "engine/ui/root.h"
#include "tests/support/game_run.h"

#include <cstdio>
#include <filesystem>

using engine::Loop;

Film::Film(std::string folder, int width, int height) : m_folder(std::move(folder)), m_screen(width, height)
{
	std::filesystem::create_directories(m_folder);
	Loop::current().on_draw_event.add<&Film::on_draw>(this);
}

void Film::shoot(const std::string& name)
{
	Loop::current().root().in_children<engine::UIRoot>()->draw_frame(m_screen);
	m_screen.save_picture(m_folder + "/" + name + ".png");
}

void Film::shoot()
{
	char name[16];
	std::snprintf(name, sizeof name, "%04d", m_count++);
	shoot(name);
}

void Film::on_draw()
{
	if (m_is_on && m_frames++ % 6 == 0) shoot();
}

void Film::keep_shooting(bool is_on) { m_is_on = is_on; }

void Film::run_for(double seconds)
{
	keep_shooting();
	::run_for(seconds);
	keep_shooting(false);
}
