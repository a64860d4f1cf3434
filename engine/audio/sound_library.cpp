#include "engine/audio/sound_library.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_reader.h"
#include "engine/content/resources.h"

namespace engine {

SoundLibrary& SoundLibrary::current()
{
	static SoundLibrary library = [] {
		SoundLibrary sounds;
		sounds.load();
		return sounds;
	}();
	return library;
}

void SoundLibrary::load()
{
	m_clips.clear();
	for (auto& recipe : read_sounds(content_files("sounds", ".xml"))) {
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
