// The sounds of the game by name.
#pragma once

#include "engine/core/function.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class AudioClip;

class SoundLibrary {
public:
	static SoundLibrary& current(); // the shared library, loaded from the content folder
	void load();                    // reloads the sound files
	std::shared_ptr<const AudioClip> find(std::string_view name) const; // null if there is no such sound
	const std::map<std::string, std::shared_ptr<const AudioClip>, std::less<>>& clips() const
	{
		return m_clips;
	}

private:
	std::map<std::string, std::shared_ptr<const AudioClip>, std::less<>> m_clips;
};

} // namespace engine
