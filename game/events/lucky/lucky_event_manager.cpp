/*
 * Runs the cycle of lucky events. A timer or a quick buy selects a definition and leaves it in
 * s_pending until the board reports its box; consume() turns the box into an event, and claim()
 * grants it or starts its timed effect. Claiming or declining schedules the next one. An opened
 * but unanswered event is noted when a save starts, so that the next launch can bring its box back
 * with any boost already paid for. The state is static and shared by all these steps.
 */
#include "game/events/lucky/lucky_event_manager.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_entry.h"
#include "game/events/lucky/lucky_event_timed_effect.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/rewards/paid_rewards.h"
#include "game/save/save_slots.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/text/list_texts.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace game {

using hadrix::ABVariables;
using Definition = LuckyEventManager::Definition;

static constexpr float COOLDOWN_DEFAULT = 60;       // seconds
// Reported while no event is scheduled.
static constexpr double SECONDS_NEVER = 31'536'000; // a year

static SaveSlots<LuckyEventBox> s_lucky_event_boxes{"LuckyEventManager::NumHexValuesLuckyEventBox"};

static void destroy_pending_boxes() { s_lucky_event_boxes.destroy_pending(); }

// ---- Set-up

void LuckyEventManager::setup()
{
	add_listeners();
	// Must precede the loading of the boxes, which look their definitions up by type.
	setup_definitions();
	s_lucky_event_boxes.load([](const std::string& hex) { return LuckyEventBox::create(hex); },
	                         [](const LuckyEventBox& box) { return box.IsOnBoard(); });
	// The initial list is read once; a repeated setup keeps it.
	if (s_initial_lucky_events) return;
	s_initial_lucky_events =
	    StringHelper::parse_enums<LuckyEventType>(ABVariables::LUCKY_EVENT_INITIAL_LUCKY_EVENT_TYPES.Value());
	std::erase(*s_initial_lucky_events, LuckyEventType::Invalid);
}

void LuckyEventManager::add_listeners()
{
	constexpr auto on_product_candy_purchased_listener = [](const ProductCandy& product, const auto&...) {
		on_candy_purchased(product);
	};
	// Keeps a repeated setup from registering the listeners twice.
	stop_listening();
	listen<&on_lucky_event_box_created_listener>(BoardManager::on_lucky_event_box_created_event);
	listen<&on_lineage_changed_listener>(LineageManager::on_lineage_changed_event);
	listen<&schedule_next_event>(on_lucky_event_claimed_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<on_product_candy_purchased_listener>(ProductCandy::on_product_candy_purchased_event);
	// A save must never hold a box that has been opened.
	listen<&destroy_pending_boxes>(SaveSystem::on_save_system_write_started_event);
	// Runs on the same signal as the line above, so an event whose box has just been removed is
	// noted in its place.
	listen<&note_opened_event>(SaveSystem::on_save_system_write_started_event);
}

void LuckyEventManager::setup_definitions()
{
	s_definitions.clear();
	// Works on copies, so the setters below leave the authored data alone and a repeated setup
	// starts from it again.
	for (const Definition& authored : Data()->m_definitions)
		if (authored) s_definitions.push_back(std::make_shared<LuckyEventDefinition>(*authored));

	for (const auto& entry : LuckyEventEntry::parse(ABVariables::LUCKY_EVENT_BOOST_COEFFICIENTS.Value())) {
		const Definition definition = get_definition(entry.Type, entry.IsDeluxe);
		const std::optional<double> product = entry.get_double(0), video = entry.get_double(1);
		// Both numbers are required; an entry with one of them changes nothing.
		if (definition && product && video) definition->set_coefficients(*product, *video);
	}
	// Ends as the lowest level of any valid entry: requirements of 5 and 8 unlock lucky events at
	// 5. With no valid entry it stays at INT32_MAX.
	s_player_level_requirement = INT32_MAX;
	for (const auto& entry :
	     LuckyEventEntry::parse(ABVariables::LUCKY_EVENT_PLAYER_LEVEL_REQUIREMENTS.Value())) {
		const Definition definition = get_definition(entry.Type, entry.IsDeluxe);
		const std::optional<int32_t> level = entry.get_int();
		if (!definition || !level) continue;
		definition->set_player_level_requirement(*level);
		s_player_level_requirement = std::min(s_player_level_requirement, *level);
	}
	for (const auto& entry : LuckyEventEntry::parse(ABVariables::LUCKY_EVENT_WEIGHTS.Value())) {
		const Definition definition = get_definition(entry.Type, entry.IsDeluxe);
		if (const auto weight = entry.get_int(); definition && weight) definition->set_weight(*weight);
	}
}

void LuckyEventManager::refresh()
{
	// Comes first because scheduling may roll a cooldown from these values.
	cache_cooldown_values();
	if (!return_opened_box()) schedule_next_event();
}

void LuckyEventManager::cache_cooldown_values()
{
	// The defaults stand unless exactly two numbers parse.
	s_cooldown_min = s_cooldown_max = COOLDOWN_DEFAULT;
	const auto fields = StringHelper::split_list_entry(ABVariables::LUCKY_EVENT_COOLDOWN_RANGE.Value());
	if (fields.size() != 2) return;
	const std::optional<float> min = engine::parse_float(fields[0]), max = engine::parse_float(fields[1]);
	if (!min || !max) return;
	s_cooldown_min = *min;
	// A reversed range collapses to its first number: 90 and 30 give 90 to 90.
	s_cooldown_max = std::max(*min, *max);
}

bool LuckyEventManager::IsUnlocked() { return PlayerManager::Level() >= s_player_level_requirement; }

Definition LuckyEventManager::get_definition(LuckyEventType type, bool is_deluxe)
{
	const auto found = std::ranges::find_if(s_definitions, [&](const Definition& definition) {
		return definition->LuckyEventType() == type && definition->IsDeluxe() == is_deluxe;
	});
	return found != s_definitions.end() ? *found : nullptr;
}

// ---- Scheduling

double LuckyEventManager::SecondsUntilNextEvent()
{
	return TimeNextEvent() == 0 ? SECONDS_NEVER : std::max(0.0, TimeNextEvent() - Main::CurrentTime());
}

double LuckyEventManager::get_random_cooldown()
{
	const LuckyEventManager& data = *Data();
	// Cooldowns grow with each full minute of the session up to a limit. With a coefficient of 2
	// and a limit of 90, a minimum of 60 is 70 after five minutes and stays at 90 from the
	// fifteenth.
	const float minutes = float(std::floor(Main::SecondsCurrentSession() / 60));
	return hadrix::RandomHelper::random(
	    std::min(s_cooldown_min + data.m_cooldown_min_coefficient * minutes, data.m_cooldown_min_limit),
	    std::min(s_cooldown_max + data.m_cooldown_max_coefficient * minutes, data.m_cooldown_max_limit));
}

void LuckyEventManager::schedule_next_event()
{
	if (!Data() || !IsUnlocked()) return;
	const double now = Main::CurrentTime();
	// With no time set, an event is due at once. A time that has passed is rolled anew, and one
	// still ahead is kept. At 1000, with 60 seconds of a timed event left and a cooldown of 90,
	// the new time is 1150, and the addition below makes it 1210.
	if (TimeNextEvent() == 0)
		s_time_next_event = now;
	else if (TimeNextEvent() < now)
		s_time_next_event = now + ActiveSecondsRemaining() + get_random_cooldown();
	// Also after the branch above: a timed event delays the next one by twice its length.
	s_time_next_event += ActiveSecondsRemaining();
	start_coroutine(timer_routine(), s_coroutine_timer);
}

// Waits in turn for the running effect to end, for the due time and for a free socket, then
// triggers. The routine ends there; another schedule_next_event() has to start it again.
engine::Routine LuckyEventManager::timer_routine()
{
	while (ActiveSecondsRemaining() > 0) co_await engine::after(POLL_RATE);
	complete_lucky_event();
	co_await engine::after(POLL_RATE);
	while (SecondsUntilNextEvent() > 0) co_await engine::after(POLL_RATE);
	while (!BoardManager::has_empty_socket()) co_await engine::next_frame;
	trigger_lucky_event(LuckyEventSource::Timer);
}

void LuckyEventManager::trigger_lucky_event(LuckyEventSource source)
{
	if (!IsUnlocked()) return;
	if (!IsActive()) {
		s_pending = select_lucky_event();
		s_pending_source = source;
		// Nothing is scheduled while an event is pending; claiming or declining it resumes the
		// cycle. If none could be chosen, the line below tries again later.
		if (s_pending) return;
	}
	schedule_next_event();
}

void LuckyEventManager::on_lineage_changed_listener()
{
	// The effect must end before scheduling, or its remaining seconds would delay the next event.
	complete_lucky_event();
	schedule_next_event();
}

void LuckyEventManager::on_player_level_changed_listener(int32_t previous, int32_t level)
{
	// True just when the requirement is crossed: with 5, going from 4 to 6 schedules and going
	// from 6 to 7 does not.
	if (previous < s_player_level_requirement && s_player_level_requirement <= level) schedule_next_event();
}

// A quick buy shortly before an event is due brings its box at once. One that waits for a free socket is
// kept, because it may bring back what the player has already seen.
void LuckyEventManager::on_candy_purchased(const ProductCandy& product)
{
	if (dynamic_cast<const ProductCandyQuickBuy*>(&product) && !s_pending &&
	    !BoardManager::get_lucky_event_box() &&
	    SecondsUntilNextEvent() <= ABVariables::LUCKY_EVENT_EARLY_ACTIVATION.Value())
		trigger_lucky_event(LuckyEventSource::QuickBuy);
}

// ---- Choosing

Definition LuckyEventManager::select_lucky_event()
{
	if (IsActive() || BoardManager::get_lucky_event_box()) return nullptr;
	// The debug choice is used up by a single selection.
	const Definition debug = std::exchange(s_debug_lucky_event, nullptr);
	return debug && debug->LuckyEventType() != LuckyEventType::Invalid ? debug : get_definition_random();
}

Definition LuckyEventManager::get_definition_random()
{
	if (s_initial_lucky_events) {
		// Indexed by the number of events collected, so the first event takes entry 0. A type
		// without an ordinary definition falls through to the weighted draw. This path does not
		// ask is_available().
		const LuckyEventType type = EnumHelper::value_or_default_enum(
		    *s_initial_lucky_events, Statistics::get_num_lucky_events_collected());
		if (const Definition initial = get_definition(type, /*is_deluxe=*/false)) return initial;
	}
	std::vector<Definition> candidates;
	std::ranges::copy_if(s_definitions, std::back_inserter(candidates), &is_available);
	return WeightedObjectHelper::get_random_weighted_entry(candidates);
}

bool LuckyEventManager::is_available(const Definition& definition)
{
	if (!definition) return false;
	if (definition->IsDeluxe()) {
		// The call also starts a new daily count when the old one has expired.
		if (NumDeluxeRemaining() < 1) return false;
		// A deluxe event that the player has no way to pay for must not be offered.
		if (!is_available_product(definition) && !is_available_video(definition)) return false;
		if (IsOnCooldownDeluxe()) return false;
	}
	if (BoardManager::get_num_empty_sockets() < definition->RequirementEmptySockets()) return false;
	const int32_t num_candy = definition->RequirementAffordableCandy();
	if (num_candy < 1) return true;
	// The player must be able to afford this many candies of the highest level.
	const double price =
	    ProductCandy::calculate_price_amount(CandyManager::DefinitionMax(), CurrencyType::Soft, num_candy);
	return CurrencyManager::has_amount(CurrencyType::Soft, price);
}

int32_t LuckyEventManager::NumDeluxeRemaining()
{
	// This getter changes state: the first call after the reset time moves that time on and clears
	// the count.
	if (TimeResetDeluxe() < Main::CurrentTime()) {
		s_time_reset_deluxe = Main::Midnight();
		s_num_deluxe = 0;
	}
	// Subtracts in 64 bits so that an extreme limit cannot overflow. The result may be negative: a
	// limit of 3 after 4 events gives -1.
	const int64_t remaining = int64_t(ABVariables::LUCKY_EVENT_DELUXE_DAILY_LIMIT.Value()) - NumDeluxe();
	return int32_t(std::max<int64_t>(remaining, INT32_MIN));
}

// ---- Boxes

LuckyEventManager::Box LuckyEventManager::create_lucky_event_box(const Definition& definition,
                                                                 LuckyEventSource source)
{
	if (!definition) return nullptr;
	return s_lucky_event_boxes.create(
	    [&](const std::string& hex) { return LuckyEventBox::create(definition, hex, source); });
}

LuckyEventManager::Box LuckyEventManager::get_lucky_event_box_at_socket(int32_t index)
{
	return s_lucky_event_boxes.find([&](const LuckyEventBox& box) { return box.SocketIndex() == index; });
}

Ptr<LuckyEvent> LuckyEventManager::consume(const Box& box)
{
	// The event is made first, since it reads the box that the next line destroys.
	const Ptr<LuckyEvent> lucky_event = create_lucky_event(box);
	destroy(box);
	// Gives back what was paid for before the event was interrupted. Both calls are made because a
	// deluxe event reacts to the first and an ordinary one to the second.
	if (lucky_event && s_paid_boost != BoostSource::Invalid) {
		lucky_event->ready_deluxe();
		lucky_event->apply_boost(s_paid_boost);
	}
	s_opened_event = lucky_event;
	return lucky_event;
}

// ---- An event that the player has opened, but not answered

void LuckyEventManager::note_opened_event()
{
	if (!s_opened_event) return; // a note of the previous launch stays until its box is back
	const LuckyEvent& event = *s_opened_event;
	if (event.IsClaimed()) return drop(s_opened_event);
	s_opened_type = event.LuckyEventType();
	s_is_opened_deluxe = event.IsDeluxe();
	// A deluxe event ignores boosts, so its payment is noted as Product; consume() checks merely
	// that the value is not Invalid.
	s_paid_boost = event.IsDeluxeReady() ? BoostSource::Product : event.BoostSource();
}

// Returns false if the last launch left no such event.
bool LuckyEventManager::return_opened_box()
{
	const Definition definition = get_definition(s_opened_type, s_is_opened_deluxe);
	// An event still open in this session needs no box, and a kind that is no longer defined
	// cannot get one.
	if (s_opened_event || !definition) return false;
	s_pending = definition;
	s_pending_source = LuckyEventSource::Timer;
	return true;
}

void LuckyEventManager::on_lucky_event_box_created_listener()
{
	// s_paid_boost is left alone here, because consume() still has to apply it when this box is
	// opened.
	s_pending.reset();
	s_opened_type.remove(); // the box on the board is saved itself
	s_is_opened_deluxe.remove();
}

void LuckyEventManager::decline(const Ptr<LuckyEvent>& lucky_event)
{
	drop(lucky_event);
	// Needed because a declined event raises no claimed event, which would otherwise schedule the
	// next one.
	schedule_next_event();
}

void LuckyEventManager::drop(const Ptr<LuckyEvent>& lucky_event)
{
	// Dropping some other event must not erase the note of the opened one.
	if (!lucky_event || lucky_event != s_opened_event) return;
	// The parameter may refer to s_opened_event itself, so it must not be used after this reset.
	s_opened_event.reset();
	s_opened_type.remove();
	s_is_opened_deluxe.remove();
	s_paid_boost.remove();
}

void LuckyEventManager::destroy(const Box& box)
{
	// Removal is delayed; if a save starts first, its listener clears the pending boxes.
	if (s_lucky_event_boxes.destroy(box))
		wait_to_call(&destroy_pending_boxes, s_wait_to_destroy_lucky_event_boxes);
}

int32_t LuckyEventManager::NumHexValuesLuckyEventBox() { return s_lucky_event_boxes.count(); }

// ---- Events

Ptr<LuckyEvent> LuckyEventManager::create_lucky_event(const Box& box)
{
	if (!box) return nullptr;
	if (!box->Definition()) return create_lucky_event_random(box->LuckyEventSource());
	return create_lucky_event(box->Definition(), box->LuckyEventSource());
}

Ptr<LuckyEvent> LuckyEventManager::create_lucky_event(const Definition& definition, LuckyEventSource source)
{
	return std::make_shared<LuckyEvent>(definition, LineageManager::ActiveLineageType(), source);
}

Ptr<LuckyEvent> LuckyEventManager::create_lucky_event_random(LuckyEventSource source)
{
	return create_lucky_event(get_definition_random(), source);
}

void LuckyEventManager::claim(const Ptr<LuckyEvent>& claimed)
{
	const Ptr<LuckyEvent> lucky_event = claimed; // a listener may reset the caller's pointer
	if (!lucky_event) return;
	drop(lucky_event);
	if (lucky_event->IsDeluxe()) {
		s_num_deluxe += 1;
		// The deluxe cooldown counts claimed events, not seconds: from 3, three ordinary claims
		// bring it to 0.
		s_cooldown_deluxe = std::max(0, ABVariables::LUCKY_EVENT_COOLDOWN_DELUXE.Value());
	} else {
		s_cooldown_deluxe -= 1;
	}
	if (lucky_event->IsInstant())
		lucky_event->claim();
	else
		set_ActiveTimedEvent(std::make_shared<LuckyEventTimedEffect>(lucky_event));
	// Raised last, so that schedule_next_event(), which listens to it, already counts the new
	// effect's remaining seconds.
	on_lucky_event_claimed_event(lucky_event);
}

// ---- Boosts

void LuckyEventManager::incent_video_successful(const Ptr<LuckyEvent>& lucky_event)
{
	if (!lucky_event) return;
	// Applied before the event goes to PaidRewards, so what is held already includes the boost.
	lucky_event->apply_incent(/*is_video=*/true);
	PaidRewards::hold(lucky_event);
}

BoostSource LuckyEventManager::get_boost_source(const Ptr<LuckyEvent>& lucky_event)
{
	// The first event a player collects comes without a boost offer, as does a deluxe one, which
	// has to be paid for anyway.
	if (!lucky_event || lucky_event->IsDeluxe() || Statistics::get_num_lucky_events_collected() < 1)
		return BoostSource::Invalid;
	if (is_available_product(lucky_event)) return BoostSource::Product;
	return is_available_video(lucky_event) ? BoostSource::Video : BoostSource::Invalid;
}

bool LuckyEventManager::is_available_product(LuckyEventType type, bool is_deluxe)
{
	return type != LuckyEventType::Invalid && ProductManager::get<ProductLuckyEvent>(type, is_deluxe);
}

bool LuckyEventManager::is_available_video(LuckyEventType type, bool is_deluxe)
{
	// A video is offered just where no product is available for the same kind.
	return type != LuckyEventType::Invalid && IncentivizeManager::is_available(IncentType::Video) &&
	       PlayerManager::Level() >= ABVariables::POPUP_LUCKY_EVENT_PLAYER_LEVEL_REQUIREMENT_VIDEO.Value() &&
	       !is_available_product(type, is_deluxe);
}

// ---- The timed event

void LuckyEventManager::set_ActiveTimedEvent(Ptr<LuckyEventTimedEffect> effect)
{
	// An effect of an instant type is ignored and leaves the current one running; null clears it.
	if (!effect || !EnumHelper::is_instant(effect->LuckyEventType()))
		s_active_timed_event = std::move(effect);
}

LuckyEventType LuckyEventManager::ActiveLuckyEventType()
{
	return IsActive() ? s_active_timed_event->LuckyEventType() : LuckyEventType::Invalid;
}

double LuckyEventManager::ActiveSecondsRemaining()
{
	return IsActive() ? s_active_timed_event->SecondsRemaining() : 0;
}

double LuckyEventManager::ActiveInteractionCoefficient()
{
	return IsActive() ? s_active_timed_event->InteractionCoefficient() : 0;
}

double LuckyEventManager::ActiveInteractionCooldownMin()
{
	return IsActive() ? s_active_timed_event->InteractionCooldownMin() : 0;
}

double LuckyEventManager::ActiveInteractionCooldownMax()
{
	return IsActive() ? s_active_timed_event->InteractionCooldownMax() : 0;
}

double LuckyEventManager::ActiveInteractionCooldownRandom()
{
	return IsActive() ? s_active_timed_event->InteractionCooldownRandom() : 0;
}

bool LuckyEventManager::IsPaused() { return IsActive() && s_active_timed_event->IsPaused(); }

bool LuckyEventManager::is_active(LuckyEventType type)
{
	// Without the first test, Invalid would count as active whenever nothing is running.
	return type != LuckyEventType::Invalid && type == ActiveLuckyEventType();
}

double LuckyEventManager::get_coefficient(LuckyEventType type)
{
	// 1 leaves a product unchanged, so callers can multiply without asking whether the event is
	// active.
	return IsActive() && ActiveLuckyEventType() == type ? s_active_timed_event->Coefficient() : 1;
}

void LuckyEventManager::pause_active_time_event()
{
	// The copy keeps the effect alive even if a listener replaces the active one.
	const Ptr<LuckyEventTimedEffect> effect = s_active_timed_event;
	if (!effect || effect->IsPaused()) return;
	effect->pause();
	on_lucky_event_paused_event(effect);
}

void LuckyEventManager::unpause_active_time_event()
{
	const Ptr<LuckyEventTimedEffect> effect = s_active_timed_event;
	if (!effect || !effect->IsPaused()) return;
	// Time spent paused does not count towards the next event: a pause of 40 seconds moves it 40
	// seconds later.
	s_time_next_event += effect->SecondsPaused();
	effect->unpause();
	on_lucky_event_unpaused_event(effect);
}

void LuckyEventManager::complete_lucky_event()
{
	// Cleared before the listeners run, so they find no active event, and a second call does
	// nothing.
	if (const auto effect = std::exchange(s_active_timed_event, nullptr))
		on_lucky_event_complete_event(effect);
}

} // namespace game
