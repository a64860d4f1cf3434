// Pictures of the running game, without a window.
#pragma once

#include "engine/core/living.h"
#include "engine/render/screen.h"

#include <string>

// Ten pictures a second of game time, numbered, in a folder:
//
//	Film film("/tmp/merge");
//	film.run_for(2);
class Film : public engine::Living {
public:
	explicit Film(std::string folder, int width = 360, int height = 640);

	void shoot();                          // the next one
	void shoot(const std::string& name);   // one with a name
	void run_for(double seconds);          // steps the game and shoots
	void keep_shooting(bool is_on = true); // also during other steps of the game

private:
	void on_draw();

	std::string m_folder;
	engine::Screen m_screen;
	int m_count = 0, m_frames = 0;
	bool m_is_on = false;
};
