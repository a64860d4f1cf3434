#include "engine/audio/sound_library.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_reader.h"
#include "engine/core/log.h"

#include <algorithm>
#include <vector>

namespace engine {

SoundLibrary& SoundLibrary::current()
{
	static SoundLibrary library;
	return library;
}

void SoundLibrary::load(const std::filesystem::path& content)
{
	m_clips.clear();
	std::vector<std::filesystem::path> files;
	std::error_code error;
	for (const auto& entry : std::filesystem::directory_iterator(content / "sounds", error))
		if (entry.path().extension() == ".xml") files.push_back(entry.path());
	if (error) log_error((content / "sounds").string() + ": " + error.message());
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
