// Base of all tutorial steps.
#pragma once

#include "game/enums/backdrop_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/ui_base.h"

namespace game {

// A step dims the game and shows pages of text. TutorialManager creates it from its template; it is shown
// once, and destroyed one second after its dismissal. Steps are named <chain>_<two digits>, and the name is
// part of the save format.
class TutorialBase : public UIBase {
	COMPONENT(TutorialBase, UIBase)
	FIELDS(m_backdrop_type, m_disable_ui, m_dismisses_on_hardware, m_duck_music, m_display_text_step,
	       m_label_text_step, m_localization_keys)
	ACTIONS(on_text_step_click)

	static inline engine::Event<TutorialBase*> on_tutorial_show_event;    // when the show is complete
	static inline engine::Event<TutorialBase*> on_tutorial_click_event;   // for each tap on a page
	static inline engine::Event<TutorialBase*> on_tutorial_dismiss_event; // when the dismissal is complete

	game::BackdropType BackdropType() const { return m_backdrop_type; }
	const std::string& ChainName() const;
	bool IsFirstInChain() const { return class_name().ends_with("00"); }
	int32_t IndexTextStep() const { return m_index_text_step; }
	double Duration() const;     // seconds of play time since the step was shown
	double SecondsChain() const; // play time from the start of the chain to the step's dismissal, or to now

	void set_text_step();      // shows the current page
	void on_text_step_click(); // turns the page; the last page dismisses the step

	game::IncentType IncentTypeVideo() const override { return game::IncentType::VideoTutorial; }
	UISource UISourceDismiss() const override { return UISource::TutorialButton; }
	void on_watch_video_click() override;
	bool navigate_backwards() override;
	bool on_incent_complete(game::IncentType type, int32_t points) override;

protected:
	void on_dismiss_start() override;
	void on_show_start() override;
	void on_tombstone() override;
	void send_events_on_dismiss() override;
	void send_events_on_show() override;
	void on_save_system_load_finished_listener() override;

	// For add_listeners(): the event dismisses the step.
	template<UISource Source = UISource::TutorialListener, class... A>
	void dismiss_on(engine::Event<A...>& event)
	{
		listen<&TutorialBase::dismiss_with<Source>>(event);
	}

	Labels m_label_text_step; // All of them show the text of the current page.

private:
	template<UISource Source> void dismiss_with() { dismiss(Source); }
	void lock_ui();
	void unlock_ui();

	game::BackdropType m_backdrop_type = game::BackdropType::Tutorial;
	// Locks the HUD, the top popup and the top screen, including a control that is lifted out of them.
	bool m_disable_ui = false;
	bool m_dismisses_on_hardware = false; // whether the back key dismisses the step
	bool m_duck_music = false;
	List<engine::SceneObject> m_display_text_step; // one for each page
	std::vector<std::string> m_localization_keys;  // one for each page

	int32_t m_index_text_step = 0;
	List<UIBase> m_locked; // the popup and the screen that were on top when the step was shown
	engine::RoutineSlot m_wait_to_destroy;
};

// A step without behaviour of its own.
class TutorialStub : public TutorialBase {
	COMPONENT(TutorialStub, TutorialBase)
};

} // namespace game
