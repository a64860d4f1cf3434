// What an installation of the game is given: keys and places.
#pragma once

#include "engine/core/class.h"

#include <string>

namespace game {

// Authored in content/data/GameSettings.xml. Only tests change it at run time.
class GameSettings : public engine::Record {
	RECORD(GameSettings, engine::Record)

	static GameSettings& Instance(); // empty when the file is missing

	// 10 letters and digits; the one in the file is for development. Who changes it can't read older saves.
	std::string m_save_key;
	std::string m_developer_folder; // on developer devices each save is copied there, and a seed read from it
	std::string m_store_page;       // where the game can be had and rated

	FIELDS(m_save_key, m_developer_folder, m_store_page)
};

} // namespace game
