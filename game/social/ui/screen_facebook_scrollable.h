// Base of the Facebook inbox and request screens: a list of friends to tick, and the sending of app requests.
#pragma once

#include "game/ui/lists/screen_scrollable.h"
#include "game/util/ptr.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class UIToggleTriState;
}

namespace game {

class FacebookExchangeData;

class ScreenFacebookScrollable : public ScreenScrollable {
	COMPONENT(ScreenFacebookScrollable, ScreenScrollable)
	FIELDS(m_widget_button_accept, m_display_pending, m_label_empty, m_toggle_select_all)
	ACTIONS(on_select_all_click, on_widget_toggle)

	static constexpr size_t CHUNK_SIZE = 49; // friends in one app request

	void on_select_all_click();
	void on_widget_toggle() { refresh_buttons(); }

protected:
	using Ids = std::vector<std::string>;
	using Chunks = std::vector<Ids>;

	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;
	virtual void on_app_request_completed_listener(const Ids& friend_ids, const std::string& request_type);
	virtual void on_app_request_failed_listener(const std::string& message);

	std::vector<Ptr<FacebookExchangeData>> exchanges() const; // the list's entries, in order
	void refresh_buttons();
	void show_pending(); // also locks the input, until the screen closes

	static void append_to_chunks(Chunks& chunks, const std::string& friend_id);
	// Returns the text of the currency's key, with the player's name filled in.
	static std::string build_message(const std::map<CurrencyType, std::string>& keys,
	                                 CurrencyType currency_type);
	// Sends one app request for each chunk. Before each, its entries scroll away, one a frame.
	engine::Routine send_chunk_routine(Chunks friends, std::string message, std::string app_request_type);

	engine::Ref<WidgetButton> m_widget_button_accept;
	int32_t m_chunks_pending = 0; // app requests sent and not yet answered
	engine::RoutineSlot m_coroutine_send_chunk;

private:
	engine::Ref<engine::SceneObject> m_display_pending;
	Label m_label_empty;
	engine::Ref<engine::UIToggleTriState> m_toggle_select_all;
};

} // namespace game
