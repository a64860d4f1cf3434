#include "game/fx/sound/sound_manager.h"

#include "engine/audio/audio_source.h"
#include "engine/audio/sound_library.h"
#include "engine/core/scene_object.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/shop/products/product_candy.h"

namespace game {

// ---- What sounds wherever it happens

template<SoundType TYPE> static void play() { SoundManager::play_sound(TYPE, 0, 1); }

void SoundManager::setup()
{
	listen<&play<SoundType::EventBoardObjectSwap>>(BoardManager::on_board_objects_swapped_event);
	listen<&play<SoundType::EventProductPurchase>>(ProductCandy::on_product_candy_purchased_event);
	listen<&play<SoundType::UICandyDrag>>(WidgetCandy::on_widget_candy_drag_drop_start_event);
}

void SoundManager::play_sound(SoundType type, float delay, float pitch)
{
	if (!Data() || type == SoundType::Invalid || Main::IsPaused()) return;
	if (delay <= 0) return play_now(type, pitch);
	hadrix::CoroutineHelper::wait_to_call(Data(), [=] { play_now(type, pitch); }, delay);
}

// By a player that is silent, or another one.
void SoundManager::play_now(SoundType type, float pitch)
{
	const auto clip = engine::SoundLibrary::current().find(engine::name_of(type));
	if (!clip) return;
	engine::AudioSource* player = nullptr;
	for (engine::AudioSource* const each : Data()->object().get_all<engine::AudioSource>())
		if (!each->is_playing()) player = each;
	if (!player) player = &Data()->object().add<engine::AudioSource>();
	player->set_clip(clip);
	player->set_pitch(pitch);
	player->play();
}

} // namespace game
