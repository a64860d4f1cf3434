// A row of the Facebook inbox or request screen: a friend, what is exchanged, and a tick.
#pragma once

#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UITexture;
class UIToggleTriState;
} // namespace engine

namespace game {

class FacebookExchangeData;
class WidgetCurrencyDelta;

class WidgetScrollableFacebook : public WidgetScrollable {
	COMPONENT(WidgetScrollableFacebook, WidgetScrollable)
	FIELDS(m_widgets_currency_delta, m_display_accept, m_display_accept_perk_reward_key, m_display_request,
	       m_display_send, m_lable_message, m_texture_portrait_default, m_texture_portrait_friend, m_toggle)
	ACTIONS(on_widget_toggle)

	Entry Data() const override;
	void populate(const Entry& data) override; // anything but a FacebookExchangeData dismisses the row
	void refresh() override;

	bool IsSelected() const;
	void set_IsSelected(bool is_selected);
	void on_widget_toggle();

private:
	void show_state();
	bool set_portrait_texture(); // returns false if the placeholder has to stay
	engine::Routine picture_routine();

	List<WidgetCurrencyDelta> m_widgets_currency_delta;
	engine::Ref<engine::SceneObject> m_display_accept;
	engine::Ref<engine::SceneObject> m_display_accept_perk_reward_key;
	engine::Ref<engine::SceneObject> m_display_request;
	engine::Ref<engine::SceneObject> m_display_send;
	Label m_lable_message;
	engine::Ref<engine::UITexture> m_texture_portrait_default;
	engine::Ref<engine::UITexture> m_texture_portrait_friend;
	engine::Ref<engine::UIToggleTriState> m_toggle;

	Ptr<FacebookExchangeData> m_data;
	engine::RoutineSlot m_coroutine_picture;
};

} // namespace game
