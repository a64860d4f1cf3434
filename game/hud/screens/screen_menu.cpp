/*
 * Marks the launcher buttons as available or not from what the feature managers report, then
 * handles their taps. The handler of an open feature dismisses the menu and shows the target,
 * while that of a locked feature leaves the menu up and shows a short text at the button.
 * Availability is not stored here, so refresh() has to run again whenever a manager's answer may
 * have changed.
 */
#include "game/hud/screens/screen_menu.h"

#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/economy/player/lock_texts.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/hud/screens/screen_settings.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

void ScreenMenu::on_show_start()
{
	ScreenBase::on_show_start();
	// Without this call the buttons would keep their previous availability for the first frame of
	// the menu.
	refresh(); // The regular refresh comes a frame later.
}

void ScreenMenu::add_listeners()
{
	ScreenBase::add_listeners();
	// Availability is read only in refresh(), so a connection that comes up while the menu is open
	// needs a refresh of its own to show.
	listen<&ScreenMenu::refresh>(hadrix::NetworkStateManager::OnConnectedEvent);
}

void ScreenMenu::refresh()
{
	ScreenBase::refresh();
	// An unassigned button is skipped, so a menu without a shop entry, for instance, still
	// refreshes the others.
	const auto set_available = [](const Button& button, bool is_available) {
		if (button) button->set_IsAvailable(is_available);
	};
	set_available(m_widget_button_animal_gacha, AnimalGachaManager::IsUnlocked());
	set_available(m_widget_button_fortune_wheel, FortuneWheelManager::IsUnlocked());
	set_available(m_widget_button_offerwall, IncentivizeManager::is_available(IncentType::Tapjoy));
	set_available(m_widget_button_shop, ProductManager::IsShopUnlocked());
}

// ---- Entries

void ScreenMenu::open_screen(std::string_view class_name, UISource source)
{
	// The menu goes first. Both calls get the same source, so the dismissal and the new screen
	// name the same button.
	dismiss(source);
	ScreenManager::show(class_name, {source});
}

void ScreenMenu::on_animal_gacha_click()
{
	open_screen(ScreenAnimalGacha::CLASS_NAME, UISource::ScreenMenuButtonAnimalGacha);
}

void ScreenMenu::on_fortune_wheel_click()
{
	open_screen(ScreenFortuneWheel::CLASS_NAME, UISource::ScreenMenuButtonFortuneWheel);
}

void ScreenMenu::on_shop_click() { open_screen(ScreenShop::CLASS_NAME, UISource::ScreenMenuButtonShop); }

void ScreenMenu::on_settings_click()
{
	open_screen(ScreenSettings::CLASS_NAME, UISource::ScreenMenuButtonSettings);
}

void ScreenMenu::on_offerwall_click()
{
	dismiss(UISourceOfferwall());
	// Without points to show, the base class handles the tap; with points, the popup opens
	// directly in its Points state.
	if (!IncentivizeManager::has_points(IncentType::Tapjoy)) return ScreenBase::on_offerwall_click();
	PopupManager::show<PopupOfferwall>(
	    {IncentType::Tapjoy, PopupOfferwall::State::Points, UISourceOfferwall()});
}

void ScreenMenu::on_quit_click()
{
	dismiss(UISource::ScreenMenuButtonQuit);
	PopupManager::show<PopupQuitGame>({UISource::ScreenMenuButtonQuit});
}

// ---- Entries that are not available

void ScreenMenu::show_locked(int32_t player_level_requirement, const Button& button)
{
	show_flyoff_text(StringHelper::get_error_locked(player_level_requirement), button.get());
}

void ScreenMenu::on_animal_gacha_unavailable_click()
{
	show_locked(AnimalGachaManager::PlayerLevelRequirement(), m_widget_button_animal_gacha);
}

void ScreenMenu::on_fortune_wheel_unavailable_click()
{
	show_locked(FortuneWheelManager::PlayerLevelRequirement(), m_widget_button_fortune_wheel);
}

void ScreenMenu::on_shop_unavailable_click()
{
	show_locked(ProductManager::PlayerLevelRequirementShop(), m_widget_button_shop);
}

void ScreenMenu::on_offerwall_unavailable_click()
{
	std::string message;
	// Asks again instead of relying on the last refresh(): if the offerwall has become available
	// since, the tap counts as a normal click. Otherwise message holds the reason to show.
	if (IncentivizeManager::is_available(IncentType::Tapjoy, message)) return on_offerwall_click();
	show_flyoff_text(message, m_widget_button_offerwall.get());
}

} // namespace game
