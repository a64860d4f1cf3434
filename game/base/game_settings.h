// Settings of an installation: the save key, a folder, a URL and the support staff's addresses.
#pragma once

#include "engine/objects/class.h"

#include <string>

namespace game {

// Authored in content/data/GameSettings.xml. Only tests change it at run time.
class GameSettings : public engine::Record {
	RECORD(GameSettings, engine::Record)

	static GameSettings& Instance(); // empty when the file is missing

	// 10 letters and digits; the shipped value is for development. Changing it makes older saves unreadable.
	std::string m_save_key;
	std::string m_developer_folder; // on developer devices each save is copied there, and a seed read from it
	std::string m_store_page;       // URL of the game's store page

	// For the support tool; the shipped file has none of them. See docs/support.md.
	std::string m_admin_email;
	std::string m_developer_email;
	std::string m_email_suffix;

	FIELDS(m_save_key, m_developer_folder, m_store_page, m_admin_email, m_developer_email, m_email_suffix)
};

} // namespace game
