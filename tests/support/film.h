// Takes screenshots of the running game, without a window.
#pragma once

#include "engine/objects/living.h"
#include "engine/render/screen.h"

#include <string>

// Saves numbered screenshots to a folder, ten per second of game time:
//
//	Film film("/tmp/merge");
//	film.run_for(2);
class Film : public engine::Living {
public:
	explicit Film(std::string folder, int width = 360, int height = 640);

	void shoot();                          // saves the next numbered screenshot
	void shoot(const std::string& name);   // saves a named screenshot
	void run_for(double seconds);          // runs the game while taking screenshots
	void keep_shooting(bool is_on = true); // also records frames stepped outside run_for()

private:
	void on_draw();

	std::string m_folder;
	engine::Screen m_screen;
	int m_count = 0;
	int m_frames = 0;
	bool m_is_on = false;
};
