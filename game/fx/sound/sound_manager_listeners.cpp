// The game events that the sound manager answers by itself.
#include "framework/services/session/session_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/fx/sound/sound_manager.h"
#include "game/shop/products/product_candy.h"

namespace game {

template<SoundType TYPE> static void play() { SoundManager::play_sound(TYPE); }

void SoundManager::add_listeners()
{
	using enum SoundType;
	using hadrix::SessionManager;
	remove_listeners();

	listen<&on_main_pause_listener>(Main::on_main_pause_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
	listen<&on_application_pause_listener>(SessionManager::OnApplicationPauseEvent());
	listen<&on_application_resume_listener>(SessionManager::OnApplicationResumeEvent());

	listen<&play<EventBoardObjectSwap>>(BoardManager::on_board_objects_swapped_event);
	listen<&play<UICandyDrag>>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	// Placeholder: eggs hatching and incubating, claimed lucky events, dragged animals.

	listen<&play<EventProductPurchase>>(ProductCandy::on_product_candy_purchased_event);
	// Placeholder: the purchases of all other products.
}

} // namespace game
