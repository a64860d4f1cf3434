// A small object that appears, flies along a path and lands.
#pragma once

#include "engine/core/event.h"
#include "game/base/listening.h"
#include "game/enums/sound_type.h"
#include "game/fx/animation/bezier_path.h"
#include "game/resources/resource_base.h"

#include <string>
#include <vector>

namespace engine {
class Tween;
class UILabel;
} // namespace engine

namespace game {

class WidgetImage;

// A run waits for the show delay, plays the show tweens and starts the sub-choreographies, flies with the
// path tweens, and plays the land tweens. It finishes once, when its sub-choreographies have finished too.
//
// The flying object is the path's target. The choreography, the path and the target are three different
// objects, and the target is not below the path. A subclass that overrides one play() adds `using
// Base::play`.
class Choreography : public Listening<ResourceBase> {
	COMPONENT(Choreography, ResourceBase)
	FIELDS(m_on_bezier_play_sound, m_on_bezier_finish_sound, m_bezier, m_label, m_icon, m_widget_attach,
	       m_show_delay, m_hide_target_after_land, m_screen_space, m_tweens_show, m_tweens_path,
	       m_tweens_land, m_sub_choreography, m_min_scale, m_max_scale, m_random_rotation)
	ACTIONS(on_path_finished)

	struct Options {
		game::BezierPath::Options BezierOptions = {};
		std::vector<Options> SubOptions = {}; // for the sub-choreography of the same index
		game::ResourceID WidgetID = {};       // created under the attach node
		std::string SpriteName = {};          // sprite names are unique, so no atlas is needed
		std::string Text = {};                // an empty text hides the label
		float ShowDelay = 0;                  // seconds; 0 selects the authored delay
		bool HideTargetAfterLand = false;     // needs land tweens
		bool DestroyOnFinish = false;

		void copy(const Options& other); // keeps its own SubOptions if the other has none
		void reset();
	};

	static inline engine::Event<Choreography*> on_finished_event;
	static inline engine::Event<Choreography*> on_destroy_event;

	void play() { play(m_options); }
	virtual void play(std::function<void()> on_flight_end);
	virtual void play(const game::BezierPath::Options& bezier_options);
	virtual void play(const Options& options);
	void reset_to_begining(const Options& options);
	void reset_to_begining();
	void skip();
	virtual void wait_to_skip(float delay); // seconds; replaces a pending request
	// Returns the planned seconds of a run with the current options. The argument is not used.
	float calculate_duration(const Options* options = nullptr) const;

	bool IsPlaying() const; // itself or a sub-choreography
	bool IsScreenSpace() const { return m_screen_space; }
	game::BezierPath* BezierPath() const { return m_bezier.get(); }
	void set_BezierPath(game::BezierPath* path) { m_bezier = path; }
	bool contains(const engine::Tween* tween) const;

	virtual void add_listeners();
	virtual void remove_listeners(); // drops the subscriptions of subclasses too

protected:
	using Tweens = std::vector<engine::Ref<engine::Tween>>;

	// Returns true if the run finished with this call; false while a sub-choreography plays, or if the run
	// had finished before.
	virtual bool on_finished();
	virtual void on_show();
	void on_enable() override;
	void on_disable() override;
	void on_destroy() override;

	SoundType m_on_bezier_play_sound = SoundType::Invalid;
	SoundType m_on_bezier_finish_sound = SoundType::Invalid;
	engine::Ref<game::BezierPath> m_bezier;
	engine::Ref<engine::UILabel> m_label;
	engine::Ref<WidgetImage> m_icon;
	engine::Ref<engine::SceneObject> m_widget_attach;
	float m_show_delay = 0; // seconds
	bool m_hide_target_after_land = false;
	bool m_screen_space = false;
	Tweens m_tweens_show;
	Tweens m_tweens_path;
	Tweens m_tweens_land;
	std::vector<engine::Ref<Choreography>> m_sub_choreography;
	float m_min_scale = 1; // the random scale applies only if neither end is 1
	float m_max_scale = 1;
	float m_random_rotation = 0; // degrees
	Options m_options;

private:
	float show_delay() const { return m_options.ShowDelay > 0 ? m_options.ShowDelay : m_show_delay; }
	void refresh_contents();
	void reset_target();
	engine::Routine show_routine();
	void play_sub_choreographies();
	void play_path();
	void on_path_finished();
	void on_landed();
	void stop_phase_waits();
	void on_finished_listener(Choreography* finished);
	void on_destroy_listener(Choreography* destroyed);

	engine::RoutineSlot m_show_routine;
	engine::RoutineSlot m_wait_for_land;
	engine::RoutineSlot m_wait_to_play_path;
	engine::RoutineSlot m_wait_to_skip;
	bool m_is_playing = false;    // until its own flight has landed
	bool m_is_finish_due = false; // until on_finished_event has been raised for the run
};

} // namespace game
