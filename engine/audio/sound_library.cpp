#include "engine/audio/sound_library.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_reader.h"
#include "engine/core/content_folder.h"
#include "engine/core/log.h"

#include <algorithm>
#include <filesystem>
#include <vector>

namespace engine {

SoundLibrary& SoundLibrary::current()
{
	static SoundLibrary library = [] {
		SoundLibrary sounds;
		sounds.load(content_folder());
		return sounds;
	}();
	return library;
}

void SoundLibrary::load(const std::string& content_folder)
{
	m_clips.clear();
	const std::filesystem::path folder = std::filesystem::path(content_folder) / "sounds";
	std::vector<std::filesystem::path> files;
	std::error_code error;
	for (const auto& entry : std::filesystem::directory_iterator(folder, error))
		if (entry.path().extension() == ".xml") files.push_back(entry.path());
	if (error) log_error(folder.string() + ": " + error.message());
	std::sort(files.begin(), files.end());
	for (auto& recipe : read_sounds(files)) {
		auto clip = std::make_shared<const AudioClip>(std::move(recipe));
		m_clips.emplace(clip->name(), clip);
	}
}

std::shared_ptr<const AudioClip> SoundLibrary::find(std::string_view name) const
{
	const auto clip = m_clips.find(name);
	return clip == m_clips.end() ? nullptr : clip->second;
}

} // namespace engine
