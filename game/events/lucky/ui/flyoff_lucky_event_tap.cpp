/*
 * Flies a balloon along a path moved to a given start and pays soft currency when it is clicked.
 * on_enable() resets the popped flag, notes the interaction coefficient and picks the balloon to
 * show; on_click() turns that coefficient into a payment, shows coins and effects, and ends the
 * flight early.
 */
#include "game/events/lucky/ui/flyoff_lucky_event_tap.h"

#include "framework/runtime/numbers/random_helper.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"

#include <algorithm>
#include <utility>

namespace game {

static constexpr float SKIP_DELAY = 0.1f; // seconds from the tap to the end of the flight

void FlyoffLuckyEventTap::on_enable()
{
	FlyoffBase::on_enable();
	m_interaction_coefficient = LuckyEventManager::ActiveInteractionCoefficient();
	m_is_popped = false;
	toggle_random_balloon();
}

void FlyoffLuckyEventTap::toggle_random_balloon()
{
	if (m_balloons.empty()) return;
	// The upper bound has to be exclusive, as the result indexes m_balloons: with 3 balloons it is
	// 0, 1 or 2.
	m_balloon_index = size_t(hadrix::RandomHelper::random(0, int32_t(m_balloons.size())));
	UIHelper::set_displayed(m_balloons, false);
	UIHelper::set_displayed(m_balloons[m_balloon_index], true);
}

void FlyoffLuckyEventTap::play(const Options& options)
{
	const engine::Vec3 origin = object().world_position();
	const engine::Vec3 start = options.BezierOptions.Start.position().value_or(origin);
	std::vector<engine::Vec3> points = authored_points();
	// Subtracting the origin removes the object's position but keeps its rotation and scale. For
	// an unrotated, unscaled object at (1, 1, 0), the offset (0, 3, 0) becomes (1, 4, 0), then (0,
	// 3, 0) again, so a start of (5, 2, 0) gives (5, 5, 0).
	for (size_t i = 0; i < points.size(); ++i)
		points[i] = i == 0 ? start : start + (object().world().apply(points[i]) - origin);
	m_bezier->set_points(points);

	Options without_start = options;
	without_start.BezierOptions.Start = {};
	Choreography::play(without_start);
}

void FlyoffLuckyEventTap::on_click()
{
	if (std::exchange(m_is_popped, true)) return; // it stays touchable until it is skipped
	// A coefficient of 30 at a profit of 200 per second pays 6000; a negative product pays 0.
	const double amount =
	    std::max(0.0, m_interaction_coefficient * ProfitManager::ProfitPerSecondNoTimedBonus());
	CurrencyManager::add_amount(CurrencyType::Soft, amount, CurrencySource::LuckyEvent);

	// The origin is put where the balloon is now: the balloon jumps to its end before the last coin leaves.
	engine::SceneObject& origin = m_flyoff_origin ? *m_flyoff_origin : object();
	if (m_flyoff_origin && m_bezier->Target())
		origin.set_world_position(m_bezier->Target()->world_position());
	FlyoffManager::show_flyoffs(this, CurrencyType::Soft, amount, &origin, /*show_text=*/true,
	                            /*add_duration_text=*/false);
	SoundManager::play_sound(m_sound_effects);
	// A balloon without an entry in the list pops with no effect.
	if (m_balloon_index < m_visual_effects.size())
		VisualEffectsManager::spawn(m_visual_effects[m_balloon_index], origin.world_position());
	wait_to_skip(SKIP_DELAY);
}

} // namespace game
