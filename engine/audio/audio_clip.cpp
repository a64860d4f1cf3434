#include "engine/audio/audio_clip.h"

#include "engine/audio/sound_recipe.h"

namespace engine {

AudioClip::AudioClip(std::shared_ptr<const SoundRecipe> recipe)
    : m_recipe(std::move(recipe)), m_length(m_recipe->length())
{}

const std::string& AudioClip::name() const { return m_recipe->name; }

} // namespace engine
