// The gacha screen's ring of cards and its globe.
#include "engine/core/loop.h"
#include "engine/ui/widget.h"
#include "game/animals/animal_definition.h"
#include "game/events/gacha/animal_gacha_entry.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/widget_animal_gacha_polaroid.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/util/quib_helper.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace game {

static constexpr double YAW_EDGE = 90; // degrees

// ---- Places

void ScreenAnimalGacha::reset_polaroids()
{
	const int32_t count = num_polaroids();
	m_polaroid_yaws.assign(m_polaroids.size(), 0);
	for (int32_t i = 0; i < count; ++i) {
		const size_t index = size_t(count - 1 - i);
		UIHelper::set_parent(m_polaroids[index], m_showcase);
		m_polaroid_yaws[index] = 180.0 / count * i - YAW_EDGE;
	}
	m_polaroid_cycle_index = 0;
	turn_showcase_to(0);
}

void ScreenAnimalGacha::turn_showcase_to(double yaw)
{
	m_showcase_yaw = yaw;
	place_polaroids();
}

void ScreenAnimalGacha::place_polaroids()
{
	if (m_dial_rim)
		m_dial_rim->set_euler({0, 0, float(std::fmod(m_showcase_yaw * m_dial_degrees_per_yaw, 360))});
	for (int32_t index = 0; index < num_polaroids(); ++index) {
		WidgetAnimalGachaPolaroid* const polaroid = m_polaroids[size_t(index)].get();
		if (!polaroid) continue;
		const float yaw = float(get_yaw(index));
		const float angle = yaw * m_dial_degrees_per_yaw * std::numbers::pi_v<float> / 180;
		const float scale = m_polaroid_scale_curve.evaluate(std::abs(yaw));
		const engine::Vec3 position{-std::sin(angle) * m_showcase_radius,
		                            std::cos(angle) * m_showcase_radius + m_showcase_y_adjustment};
		polaroid->object().set_local({position, {}, {scale, scale, 1}});
		polaroid->set_shade(m_polaroid_shade_curve.evaluate(std::abs(yaw)));
	}
	stack_polaroids();
}

// Orders the cards so that a nearer one is drawn over a farther one.
void ScreenAnimalGacha::stack_polaroids()
{
	std::vector<int32_t> order(m_polaroids.size());
	std::iota(order.begin(), order.end(), 0);
	std::ranges::stable_sort(order, {}, [&](int32_t index) { return -std::abs(get_yaw(index)); });
	size_t place = 0;
	for (const int32_t index : order) {
		const Polaroid& polaroid = m_polaroids[size_t(index)];
		if (!polaroid) continue;
		if (polaroid->object().sibling_index() != place) polaroid->object().set_sibling_index(place);
		++place;
	}
}

// Moves the next card to the other edge if it has left the half ring, and returns whether it had.
bool ScreenAnimalGacha::cycle(bool populate)
{
	if (m_polaroids.empty() || get_yaw(m_polaroid_cycle_index) < YAW_EDGE) return false;
	const size_t index = size_t(m_polaroid_cycle_index);
	fill(m_polaroids[index].get(), populate);
	m_polaroid_cycle_index = (m_polaroid_cycle_index + 1) % num_polaroids();
	m_polaroid_yaws[index] -= 180;
	place_polaroids();
	return true;
}

// Returns the turn that brings the next card to the middle, and then `cycles` more. `index_offset` receives
// how many cards that next one is behind the card that is recycled next.
float ScreenAnimalGacha::calculate_spin_degrees(int32_t cycles, float near_miss_offset,
                                                int32_t& index_offset) const
{
	const int32_t count = num_polaroids();
	index_offset = (count + 1) / 2;
	if (count == 0) return 0;
	const double angle_offset = -get_yaw(QuibHelper::mod(index_offset + m_polaroid_cycle_index, count));
	return float(angle_offset + 180.0 / count * cycles + near_miss_offset);
}

ScreenAnimalGacha::Polaroid ScreenAnimalGacha::get_center_polaroid(Polaroid& left, Polaroid& right) const
{
	const int32_t count = num_polaroids();
	if (count == 0) return nullptr;
	int32_t center = 0;
	for (int32_t index = 1; index < count; ++index)
		if (std::abs(get_yaw(index)) < std::abs(get_yaw(center))) center = index;
	left = m_polaroids[size_t(QuibHelper::mod(center - 1, count))];
	right = m_polaroids[size_t(QuibHelper::mod(center + 1, count))];
	return m_polaroids[size_t(center)];
}

// ---- What the cards show

const std::vector<ScreenAnimalGacha::Entry>& ScreenAnimalGacha::set_showcase_tier(TierType tier_type)
{
	m_showcase_tier_type = tier_type;
	return m_showcase_entries = tier_type == TierType::Bronze ? AnimalGachaManager::ShowcaseBronze()
	                                                          : AnimalGachaManager::ShowcaseSilver();
}

// With `populate`, gives the card the next entry of the showcase; an empty showcase hides the card.
void ScreenAnimalGacha::fill(WidgetAnimalGachaPolaroid* polaroid, bool populate)
{
	if (populate) {
		Ptr<AnimalDefinition> definition;
		if (const int32_t count = int32_t(m_showcase_entries.size()); count > 0) {
			const int32_t index = QuibHelper::mod(m_showcase_entry_index, count);
			definition = m_showcase_entries[size_t(index)]->Definition();
			m_showcase_entry_index = (index + 1) % count;
		}
		if (polaroid) polaroid->populate(definition);
	}
	const bool is_spinning = m_state == State::ZoomIn || m_state == State::Spin;
	if (polaroid) polaroid->toggle_hidden(is_spinning || polaroid->Rarity() == Rarity::Legendary);
}

void ScreenAnimalGacha::populate_showcase(TierType tier_type, int32_t start)
{
	set_showcase_tier(tier_type);
	populate_showcase(start);
}

// `start` is taken modulo the length of the showcase.
void ScreenAnimalGacha::populate_showcase(int32_t start)
{
	m_showcase_entry_index = start;
	for (int32_t i = 0; i < num_polaroids(); ++i)
		fill(m_polaroids[size_t((m_polaroid_cycle_index + i) % num_polaroids())].get(), /*populate=*/true);
}

// ---- The globe

// Shows the view that the yaw has reached, and blends into the next one during the last part of its turn.
static void show_globe(const engine::SceneObject& globe, float yaw)
{
	constexpr float BLEND_PART = 0.3f;
	const size_t count = globe.children().size();
	if (count == 0) return;
	const float turns = yaw / 360 * float(count);
	const size_t shown = size_t(turns) % count, next = (shown + 1) % count;
	const float blend = std::clamp((turns - std::floor(turns) - 1) / BLEND_PART + 1, 0.f, 1.f);
	// Of the two views the one drawn first stays opaque, so that nothing shines through the globe.
	for (size_t i = 0; i < count; ++i) {
		const float alpha = i == shown  ? (shown > next ? 1 - blend : 1)
		                    : i == next ? (next > shown ? blend : 1)
		                                : 0;
		UIHelper::set_alpha(globe.children()[i]->get<engine::UIWidget>(), alpha);
	}
}

engine::Routine ScreenAnimalGacha::globe_routine()
{
	while (m_globe) {
		const float speed = m_state == State::Spin
		                        ? m_globe_spin_degrees_per_s_spin * m_globe_curve.evaluate(m_state_timer.t())
		                        : m_globe_spin_degrees_per_s_showcase;
		m_globe_yaw += speed * engine::Loop::current().time().delta;
		m_globe_yaw -= 360 * std::floor(m_globe_yaw / 360);
		show_globe(*m_globe, m_globe_yaw);
		co_await engine::next_frame;
	}
}

} // namespace game
