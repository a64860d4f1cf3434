#include "game/fx/sound/sound_item.h"

#include "engine/audio/sound_library.h"
#include "framework/runtime/collections/list_extensions.h"
#include "game/resources/asset_bundle_manager.h"

namespace game {

static SoundItemBase::AudioClip find_clip(std::string_view name)
{
	return engine::SoundLibrary::current().find(name);
}

SoundItemBase::AudioClip SoundItemBase::Clip() { return find_clip(m_audio_clip); }

void SoundItem::on_wake()
{
	SoundItemBase::on_wake();
	set_LastPlayTime(-m_delay_between_plays); // the first play always passes the gap test
}

SoundItemBase::AudioClip SoundItemRandom::Clip()
{
	return find_clip(hadrix::ListExtensions::get_random_entry(m_audio_clips));
}

SoundItemBase::AudioClip SoundItemResource::Clip()
{
	const std::string& path = m_resource_id.FilePath();
	const AssetBundleType bundle = m_resource_id.AssetBundleType();
	if (!m_audio_clip &&
	    (bundle == AssetBundleType::Invalid || AssetBundleManager::is_available_on_disk(bundle)))
		m_audio_clip = find_clip(path.substr(path.rfind('/') + 1));
	return m_audio_clip;
}

SoundItemBase::AudioClip SoundItemSequential::Clip()
{
	if (m_audio_clips.empty()) return nullptr;
	m_current_sound = find_clip(m_audio_clips[m_index]);
	m_index = (m_index + 1) % m_audio_clips.size();
	return m_current_sound;
}

} // namespace game
