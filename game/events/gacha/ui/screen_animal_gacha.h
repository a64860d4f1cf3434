// The screen on which the player buys gacha spins and watches them.
#pragma once

#include "engine/objects/pose.h"
#include "engine/values/curve.h"
#include "game/enums/purchase_type.h"
#include "game/enums/tier_type.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/base/state_timer.h"
#include "game/util/ptr.h"

namespace game {

class AnimalGachaEntry;
class Currency;
class CurrencyDelta;
class ProductAnimalGacha;
class WidgetAnimalGachaPolaroid;
class WidgetAnimalInfo;
class WidgetProductAnimalGacha;
class WidgetRarity;
enum class CurrencySource : int32_t;

// The draw is over before the screen hears of a purchase. The screen only presents it: it fills the ring so
// that a card of the drawn rarity stops in the middle, and then develops that card.
//
// The cards hang on a half ring that turns in depth. A card's yaw runs from -90 degrees, where it enters,
// through 0, where it faces the player, to 90, where it is recycled. place_polaroids() projects each yaw onto
// the dial around the globe.
class ScreenAnimalGacha : public ScreenBase {
	COMPONENT(ScreenAnimalGacha, ScreenBase)
	FIELDS(m_polaroids, m_polaroid_half_arc_length, m_roulette_position_resting, m_roulette_position_zoom,
	       m_roulette_rotation_resting, m_roulette_rotation_zoom, m_roulette_scale_resting,
	       m_roulette_scale_zoom, m_showcase_radius, m_widget_animal_info, m_widget_button_info,
	       m_widget_button_spin_again_cancel, m_widgets_star_rarity, m_globe_curve,
	       m_globe_spin_degrees_per_s_showcase, m_globe_spin_degrees_per_s_spin, m_near_miss_adjustment,
	       m_showcase_spin_degrees_per_s, m_showcase_y_adjustment, m_zoom_in_duration, m_spin_curve,
	       m_spin_duration, m_spin_fade_duration, m_spin_cycles, m_tap_to_reveal_prompt_threshold,
	       m_tap_to_reveal_timeout, m_reveal_duration, m_reveal_scale, m_collected_timeout,
	       m_zoom_out_duration, m_attach_point_revealed, m_display_animal_reveal, m_display_tap_prompt,
	       m_fx_collected_burst, m_fx_reveal_glow, m_fx_revealed_burst, m_fx_tap_to_reveal_glow, m_globe,
	       m_roulette, m_showcase, m_texture_background, m_texture_background_showcase,
	       m_texture_background_spin_bronze, m_texture_background_spin_silver, m_widget_product_gacha_bronze,
	       m_widget_product_gacha_silver, m_widget_product_gacha_again, m_tween_populate_polaroids_mask,
	       m_tween_spin_again, m_tween_source_tap_to_reveal_pulse, m_tweens_arrow, m_tweens_collect,
	       m_tweens_reveal, m_tweens_revealed, m_tweens_tap_to_reveal, m_display_showcase_active,
	       m_fx_showcase_active, m_dial_degrees_per_yaw, m_dial_rim, m_polaroid_scale_curve,
	       m_polaroid_shade_curve, m_display_duplicate, m_display_tap_cover, m_spin_alpha_curve)
	ACTIONS(on_screen_click, on_spin_again_cancel_click, on_info_click, on_currency_premium_click)

	enum class State : int32_t {
		Showcase,
		ZoomIn,
		Spin,
		TapToReveal,
		Reveal,
		Revealed,
		Collect,
		Collected,
		ZoomOut
	};
	static constexpr float FADE_DURATION = 0.1f; // seconds

	bool IsIdle() const override; // only in Showcase and Revealed
	void on_purchase_complete(ProductBase* product, bool is_success) override;
	State CurrentState() const { return m_state; }
	WidgetAnimalGachaPolaroid* PolaroidCenter() const; // the card that stopped in the middle, or null

	// Returns the tier's free spin, else one for a token that the player has, else one for another price.
	static ProductAnimalGacha* get_product(TierType tier_type);
	void begin_spin(TierType tier_type); // presents the last draw, starting from the showcase
	void collect(TierType tier_type); // leaves Revealed: into a further spin, or with Invalid to the showcase
	void populate_showcase(TierType tier_type, int32_t start);

	// ---- Targets for tutorials
	WidgetProductAnimalGacha* WidgetProductBronze() const;
	engine::SceneObject* TransformWidgetProductAnimalGachaBronze() const;
	engine::SceneObject* TransformWidgetProductAnimalGachaSpinAgain() const;

	void on_screen_click() { m_is_screen_tapped = true; }
	void on_spin_again_cancel_click();
	void on_info_click();
	void on_currency_premium_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void add_listeners() override;
	void on_popup_dismiss_listener(PopupBase* popup) override;

private:
	using Entry = Ptr<AnimalGachaEntry>;
	using Node = engine::Ref<engine::SceneObject>;
	using Effect = engine::Ref<engine::ParticleSystem>;
	using Polaroid = engine::Ref<WidgetAnimalGachaPolaroid>;

	struct SpinData {
		Entry EntryLeft; // null if the showcase has none to offer
		Entry EntryCenter;
		Entry EntryRight;
		std::vector<Entry> Entries;
		float NearMissOffset = 0;  // degrees
		int32_t SelectedIndex = 0; // the place in Entries that stops in the middle
		float SpinDegrees = 0;
	};

	void reset_to_showcase();
	void return_to_revealed();
	void restore_hud();
	void set_premium_pulled(bool is_pulled);
	void set_showcase_active(bool is_active, float duration);
	void set_background(TierType tier_type);
	void set_zoom(float t); // 0: the resting pose; 1: the zoomed one
	void populate_products(TierType tier_type_again);
	static double get_currency_festival(TierType tier_type);
	static bool is_awarded_animal_acquired();
	void on_product_animal_gacha_purchased_listener(ProductAnimalGacha& product, const CurrencyDelta&,
	                                                PurchaseType, ValidationBehavior*);
	void on_covering_screen_show_listener(ScreenBase* screen);
	void on_currency_xp_changed_listener(Currency&, double delta, CurrencySource);

	// ---- In screen_animal_gacha_ring.cpp. Angles are in degrees.
	int32_t num_polaroids() const { return int32_t(m_polaroids.size()); }
	double get_yaw(int32_t index) const { return m_showcase_yaw + m_polaroid_yaws[size_t(index)]; }
	void reset_polaroids();
	void place_polaroids();
	void stack_polaroids();
	void turn_showcase_to(double yaw);
	bool cycle(bool populate);
	void fill(WidgetAnimalGachaPolaroid* polaroid, bool populate);
	const std::vector<Entry>& set_showcase_tier(TierType tier_type);
	void populate_showcase(int32_t start);
	float calculate_spin_degrees(int32_t cycles, float near_miss_offset, int32_t& index_offset) const;
	Polaroid get_center_polaroid(Polaroid& left, Polaroid& right) const;
	engine::Routine globe_routine();

	// ---- In screen_animal_gacha_sequence.cpp. An offset is the time left by the previous state, 0 or below.
	void start_sequence(engine::Routine routine, bool is_input_locked);
	void state_begin(State state, float duration, float offset);
	float tick(); // returns the state's progress, from 0 to 1
	SpinData prepare_spin(TierType tier_type);
	float roll_near_miss_offset() const;
	void skip_spin(const SpinData& spin);
	void show_revealed();
	float show_flyoffs(TierType tier_type);
	void reset_collect_tweens();
	engine::Routine showcase_routine();
	engine::Routine zoom_in_routine(TierType tier_type);
	engine::Routine spin_routine(SpinData spin, float offset);
	engine::Routine tap_to_reveal_routine(SpinData spin, float offset);
	engine::Routine reveal_routine(float offset);
	engine::Routine collect_routine(TierType tier_type);
	engine::Routine collected_routine(TierType tier_type, float offset);
	engine::Routine zoom_out_routine(float offset);

	// ---- Authored: the ring and the globe
	Node m_roulette;
	engine::Vec3 m_roulette_position_resting;
	engine::Vec3 m_roulette_position_zoom;
	engine::Vec3 m_roulette_rotation_resting; // Euler degrees
	engine::Vec3 m_roulette_rotation_zoom;
	engine::Vec3 m_roulette_scale_resting;
	engine::Vec3 m_roulette_scale_zoom;
	Node m_showcase; // carries the cards
	List<WidgetAnimalGachaPolaroid> m_polaroids;
	float m_polaroid_half_arc_length = 0; // degrees: half of one card's slot
	float m_showcase_radius = 0;
	float m_showcase_y_adjustment = 0;
	float m_showcase_spin_degrees_per_s = 0;
	float m_dial_degrees_per_yaw = 1;
	Node m_dial_rim;                      // turns with the cards
	engine::Curve m_polaroid_scale_curve; // by degrees of yaw away from the middle
	engine::Curve m_polaroid_shade_curve;
	Node m_globe; // its children are views of the globe, evenly spaced around its axis
	engine::Curve m_globe_curve;
	float m_globe_spin_degrees_per_s_showcase = 0;
	float m_globe_spin_degrees_per_s_spin = 0;

	// ---- Authored: the sequence. Times are in seconds.
	float m_zoom_in_duration = 0;
	engine::Curve m_spin_curve;
	engine::Curve m_spin_alpha_curve; // of the cards
	float m_spin_duration = 0;
	float m_spin_fade_duration = 0;
	int32_t m_spin_cycles = 0;        // cards that pass the middle
	float m_near_miss_adjustment = 0; // below 1, or a neighbour may stop nearer to the middle
	float m_tap_to_reveal_prompt_threshold = 0;
	float m_tap_to_reveal_timeout = 0;
	float m_reveal_duration = 0;
	float m_reveal_scale = 1;
	float m_collected_timeout = 0;
	float m_zoom_out_duration = 0;

	// ---- Authored: the parts
	Node m_texture_background; // a toned object; the next three name its tones
	std::string m_texture_background_showcase;
	std::string m_texture_background_spin_bronze;
	std::string m_texture_background_spin_silver;
	engine::Ref<WidgetProductAnimalGacha> m_widget_product_gacha_bronze;
	engine::Ref<WidgetProductAnimalGacha> m_widget_product_gacha_silver;
	engine::Ref<WidgetProductAnimalGacha> m_widget_product_gacha_again;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
	engine::Ref<WidgetButton> m_widget_button_info;
	engine::Ref<WidgetButton> m_widget_button_spin_again_cancel;
	List<WidgetRarity> m_widgets_star_rarity;
	Node m_attach_point_revealed;
	Node m_display_animal_reveal;
	Node m_display_duplicate;
	Node m_display_tap_cover; // takes the taps of a spin, and keeps them from the faded showcase displays
	Node m_display_tap_prompt;
	List<engine::SceneObject> m_display_showcase_active;
	List<engine::ParticleSystem> m_fx_showcase_active;
	Effect m_fx_collected_burst;
	Effect m_fx_reveal_glow;
	Effect m_fx_revealed_burst;
	Effect m_fx_tap_to_reveal_glow;
	engine::Ref<engine::Tween> m_tween_populate_polaroids_mask;
	engine::Ref<engine::Tween> m_tween_spin_again;
	engine::Ref<engine::Tween> m_tween_source_tap_to_reveal_pulse;
	Tweens m_tweens_arrow;
	Tweens m_tweens_collect;
	Tweens m_tweens_reveal;
	Tweens m_tweens_revealed;
	Tweens m_tweens_tap_to_reveal;

	// ---- The ring's state. Yaws are never wrapped, so a card that is late for recycling stays due.
	double m_showcase_yaw = 0;
	std::vector<double> m_polaroid_yaws; // relative to the ring
	int32_t m_polaroid_cycle_index = 0;  // the next card to recycle
	TierType m_showcase_tier_type = TierType::Invalid;
	std::vector<Entry> m_showcase_entries;
	int32_t m_showcase_entry_index = 0; // the next entry to put on a card
	float m_globe_yaw = 0;

	// ---- The sequence's state
	State m_state = State::Showcase;
	StateTimer m_state_timer;
	bool m_is_screen_tapped = false;
	Polaroid m_polaroid_center;
	engine::Pose m_polaroid_pose_resting; // of the middle card on the ring
	double m_xp_acquired = 0;
	engine::RoutineSlot m_coroutine_globe;
	engine::RoutineSlot m_coroutine_sequence;
	engine::RoutineHandle m_coroutine_locking; // the sequence routine that holds the input locks
};

} // namespace game
