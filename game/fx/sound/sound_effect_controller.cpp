#include "game/fx/sound/sound_effect_controller.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/touch/button.h"
#include "game/fx/sound/sound_manager.h"

namespace game {

void SoundEffectController::play()
{
	hadrix::CoroutineHelper::wait_to_call(this, [this] { play_now(); }, m_wait_to_play, m_delay);
}

void SoundEffectController::play_now()
{
	if (m_loop)
		SoundManager::play_sound_looping(m_sound_type, /*unique=*/true);
	else
		SoundManager::play_sound(m_sound_type);
}

void SoundEffectController::stop()
{
	if (m_loop) SoundManager::stop_sound(m_sound_type);
}

void SoundEffectController::on_enable()
{
	if (m_play_on_enable) play();
}

void ButtonSound::OnClick()
{
	const auto button = object().get<engine::UIButton>();
	if (button && (!button->is_enabled() || !button->is_interactable())) return;
	SoundManager::play_sound(m_click_sound);
}

} // namespace game
