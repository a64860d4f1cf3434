// The menu: a launcher for the screens that have no tab of their own.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"

namespace game {

// The animal gacha, the fortune wheel and the shop are tied to a player level, which their
// unavailable handlers pass on to the locked text. The offerwall gets its reason from
// IncentivizeManager instead. Settings and quit need no field, because refresh() does not change
// their availability.
class ScreenMenu : public ScreenBase {
	COMPONENT(ScreenMenu, ScreenBase)
	FIELDS(m_widget_button_animal_gacha, m_widget_button_fortune_wheel, m_widget_button_offerwall,
	       m_widget_button_shop)
	ACTIONS(on_animal_gacha_click, on_animal_gacha_unavailable_click, on_fortune_wheel_click,
	        on_fortune_wheel_unavailable_click, on_offerwall_unavailable_click, on_shop_click,
	        on_shop_unavailable_click, on_settings_click, on_quit_click)

	IncentType IncentTypeOfferwall() const override { return IncentType::TapjoyMenu; }
	UISource UISourceDismiss() const override { return UISource::ScreenMenuButtonDismiss; }
	UISource UISourceOfferwall() const override { return UISource::ScreenMenuButtonOfferwall; }

	void refresh() override;
	void on_animal_gacha_click();
	void on_animal_gacha_unavailable_click();
	void on_fortune_wheel_click();
	void on_fortune_wheel_unavailable_click();
	// Also called by on_offerwall_unavailable_click() when the offerwall turns out to be available
	// after all.
	void on_offerwall_click() override;
	void on_offerwall_unavailable_click();
	void on_shop_click();
	void on_shop_unavailable_click();
	void on_settings_click();
	void on_quit_click();

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	using Button = engine::Ref<WidgetButton>;

	// Expects the CLASS_NAME of a screen; source is used for both the dismissal and the new
	// screen.
	void open_screen(std::string_view class_name, UISource source);
	// The button only serves as the anchor of the text.
	void show_locked(int32_t player_level_requirement, const Button& button);

	Button m_widget_button_animal_gacha;
	Button m_widget_button_fortune_wheel;
	Button m_widget_button_offerwall;
	Button m_widget_button_shop;
};

} // namespace game
