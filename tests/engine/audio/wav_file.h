// Saves the sounds that tests measure, so that a developer can listen to them.
#pragma once

#include "engine/audio/synthesizer.h"

#include <cstdlib>
#include <fstream>
#include <string>

// Writes <name>.wav to the folder named in SOUND_FOLDER. Does nothing if that is not set.
inline void write_wav(const std::string& name, const engine::SoundSamples& sound)
{
	const char* folder = std::getenv("SOUND_FOLDER");
	if (!folder) return;
	std::ofstream file(std::string(folder) + "/" + name + ".wav", std::ios::binary);
	const auto put = [&file](size_t value, int size) {
		file.write(reinterpret_cast<const char*>(&value), size);
	};
	const size_t bytes = sound.values.size() * 2, frame = size_t(sound.channels) * 2;
	file << "RIFF", put(36 + bytes, 4), file << "WAVEfmt ", put(16, 4), put(1, 2),
	    put(size_t(sound.channels), 2);
	put(engine::SoundSamples::RATE, 4), put(engine::SoundSamples::RATE * frame, 4), put(frame, 2), put(16, 2);
	file << "data", put(bytes, 4),
	    file.write(reinterpret_cast<const char*>(sound.values.data()), std::streamsize(bytes));
}
