#include "engine/audio/sound_recipe.h"

#include <algorithm>

namespace engine {

float SoundSlide::at(float time) const
{
	const auto after =
	    std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.time >= time; });
	if (after == keys.end()) return keys.empty() ? 0 : keys.back().value;
	if (after == keys.begin()) return after->value;
	const Key& before = after[-1];
	return before.value + (after->value - before.value) * (time - before.time) / (after->time - before.time);
}

static float length_of(const SoundLayer& layer, float note_length)
{
	const float struck = layer.attack + layer.hold + layer.decay;
	const float sounding = layer.sustain > 0 ? std::max(note_length, layer.attack) + layer.release : struck;
	return layer.delay + float(layer.repeat - 1) * layer.every + sounding;
}

float SoundRecipe::dry_length(float note_length) const
{
	float length = 0;
	for (const SoundLayer& layer : layers) length = std::max(length, length_of(layer, note_length));
	for (const SoundNotes& part : notes)
		for (const SoundNote& note : part.notes)
			length = std::max(length, note.start + part.instrument->dry_length(note.length));
	return length;
}

float SoundRecipe::tail_length() const
{
	return (echo_gain > 0 ? echo_time * 3 : 0) + (room > 0 ? 0.2f + room : 0);
}

float SoundRecipe::next_beginning(float position) const
{
	const auto next = std::ranges::lower_bound(beginnings, position);
	return position > 0 && next != beginnings.end() ? *next : 0;
}

float SoundRecipe::length() const { return loop_length > 0 ? loop_length : dry_length() + tail_length(); }

} // namespace engine
