// A playable sound: a recipe and its length. Samples are synthesized only when there is an output device.
#pragma once

#include <memory>
#include <string>

namespace engine {

struct SoundRecipe;

class AudioClip {
public:
	explicit AudioClip(std::shared_ptr<const SoundRecipe> recipe);
	const std::string& name() const;
	float length() const { return m_length; } // seconds
	const SoundRecipe& recipe() const { return *m_recipe; }

private:
	std::shared_ptr<const SoundRecipe> m_recipe;
	float m_length;
};

} // namespace engine
