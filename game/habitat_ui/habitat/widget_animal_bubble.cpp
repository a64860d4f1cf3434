#include "game/habitat_ui/habitat/widget_animal_bubble.h"

#include "engine/core/random.h"
#include "game/app/main.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/player_manager.h"
#include "game/fx/animation/tween_controller.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"

#include <algorithm>
#include <cmath>

namespace game {

// ---- All bubbles

bool WidgetAnimalBubble::is_active(const Ptr<Candy>& candy)
{
	return candy && is_active(candy->Definition());
}

bool WidgetAnimalBubble::is_active(const Ptr<game::CandyDefinition>& definition)
{
	return definition && std::ranges::any_of(s_widgets, [&](const auto& bubble) {
		       return bubble && bubble->m_candy_definition == definition;
	       });
}

double WidgetAnimalBubble::SecondsRemaining() { return std::max(0.0, TimeAvailable() - Main::CurrentTime()); }

// ---- Showing and dismissing

void WidgetAnimalBubble::populate(Ptr<game::CandyDefinition> definition)
{
	m_candy_definition = definition;
	if (!definition) return dismiss();
	for (size_t index = 0; index < m_widgets_candy_info.size(); ++index) {
		const auto& card = m_widgets_candy_info[index];
		if (!card) continue;
		card->dismiss(/*is_tween_skipped=*/true);
		card->populate(index == 0 ? definition : nullptr, /*amount=*/1, /*is_tween_skipped=*/true);
	}
	// A bubble that only changes its candy raises no show event by itself, and the board marks the candy.
	if (IsShowing()) send_events_on_show();
	show();
}

void WidgetAnimalBubble::on_show_start()
{
	if (m_tween_controller_compelte) m_tween_controller_compelte->reset();
	if (std::ranges::find(s_widgets, engine::Ref(this)) == s_widgets.end()) s_widgets.push_back(this);
	WidgetAnimalOverlay::on_show_start();
}

void WidgetAnimalBubble::on_dismiss_start()
{
	m_candy_definition.reset();
	std::erase(s_widgets, engine::Ref(this));
	for (const auto& card : m_widgets_candy_info)
		if (card) card->dismiss(/*is_tween_skipped=*/true);
	if (s_widgets.empty()) s_time_available = Main::CurrentTime() + COOLDOWN;
	WidgetAnimalOverlay::on_dismiss_start();
}

void WidgetAnimalBubble::return_to_pool(bool send_to_recycling)
{
	const bool is_cut_short = IsDismissInProgress();
	WidgetAnimalOverlay::return_to_pool(send_to_recycling);
	if (is_cut_short) send_events_on_dismiss(); // Otherwise the board would keep the candy marked.
}

void WidgetAnimalBubble::add_listeners()
{
	WidgetAnimalOverlay::add_listeners();
	listen<&WidgetAnimalBubble::on_dismiss_listener>(ScreenHabitat::on_screen_habitat_feed_mode_event);
	listen<&WidgetAnimalBubble::on_dismiss_listener>(WidgetAnimalRadial::on_widget_animal_radial_show_event);
}

// ---- The roll

static int32_t draw_rounded(int32_t min, int32_t max)
{
	return int32_t(std::nearbyint(engine::Random::global().range(float(min), float(max))));
}

// Returns an odd number of random candies, no two alike in a row, followed by the wanted one. There are fewer
// if the player's range of levels is too narrow.
std::vector<Ptr<game::CandyDefinition>> WidgetAnimalBubble::draw_candies() const
{
	constexpr int32_t MAX_DRAWS = 100;
	const int32_t level_min = PlayerManager::get_candy_level_min();
	const int32_t level_max = PlayerManager::get_merge_level_max();
	const int32_t count = draw_rounded(m_random_min, m_random_max) | 1;
	std::vector<Ptr<game::CandyDefinition>> candies;
	for (int32_t draw = 0; draw < MAX_DRAWS && std::ssize(candies) < count; ++draw) {
		const auto candy = CandyManager::get_definition(draw_rounded(level_min, level_max));
		if (!candies.empty() && candy == candies.back()) continue;
		if (candy == m_candy_definition && std::ssize(candies) == count - 2) continue;
		candies.push_back(candy);
	}
	candies.push_back(m_candy_definition);
	return candies;
}

void WidgetAnimalBubble::show_random_candy()
{
	if (is_enabled()) start_coroutine(random_routine(), m_coroutine_random);
}

engine::Routine WidgetAnimalBubble::random_routine()
{
	const auto& cards = m_widgets_candy_info;
	size_t index = 0;
	for (const auto& candy : draw_candies()) {
		if (cards.empty()) break;
		if (cards[index]) cards[index]->dismiss();
		index = (index + 1) % cards.size();
		if (cards[index]) cards[index]->populate(candy);
		co_await engine::after(m_tween_delay);
	}
	co_await engine::after(m_tween_controller_compelte ? m_tween_controller_compelte->play() : 0);
	dismiss();
}

} // namespace game
