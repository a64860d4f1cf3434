// The rules of lucky events: remote values, schedule, random choice, rewards and boosts.
#include "game/animals/eggs/egg_definition.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event_timed_effect.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/shop/product_manager.h"
#include "tests/game/events/lucky_fixture.h"

#include <map>

using namespace lucky_test;
using doctest::Approx;

// Hands the text straight to the variable's change listener, so that no server reply is needed.
// The callers then run Lucky::setup() or Lucky::refresh(), which is what applies the new text to
// the events.
template<class Variable> static void set_remote(Variable& variable, const char* text)
{
	variable->var_value_changed_listener(std::string(text));
}

// Moves the clock in a single jump. The step afterwards lets the game notice the new time, so
// whatever is read next already reflects it.
static void pass(double seconds)
{
	engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(seconds));
	Player::step();
}

TEST_CASE("lucky: each type of event has a complete definition")
{
	play_at_habitat([] {
		for (const auto& member : engine::members_of<Type>()) {
			const Type type = Type(member.value);
			if (type == Type::Invalid || type == Type::Global) continue;
			CAPTURE(member.name);
			REQUIRE(Lucky::get_definition(type, false));
			// The ordinary definition is required, but a deluxe one is optional, so a missing one
			// is skipped here. Instant events have no duration to check.
			for (const bool is_deluxe : {false, true})
				if (const auto definition = Lucky::get_definition(type, is_deluxe);
				    definition && !definition->IsInstant())
					CHECK(definition->Duration() > 0);
		}
		const auto cash = Lucky::get_definition(Type::CurrencySoft, false);
		const auto& values =
		    engine::find_field(*cash, "values_per_player_level").as<std::vector<Ptr<ValuePerPlayerLevel>>>();
		// Level 0 has an entry too, hence one more than the highest level. The loop then demands
		// that the entry at index i is the one for level i.
		REQUIRE(int32_t(values.size()) == PlayerManager::MaxLevel() + 1);
		for (size_t level = 0; level < values.size(); ++level)
			CHECK(values[level]->Level() == int32_t(level));
	});
}

TEST_CASE("lucky: each valid remote entry changes its definition, and a set-up without entries undoes that")
{
	play_unlocked([] {
		// Mixes good entries with bad ones: stray spaces, a type that is not known, a level that
		// is not a number and an empty tail.
		set_remote(ABVariables::LUCKY_EVENT_PLAYER_LEVEL_REQUIREMENTS,
		           " Egg , 3 |CandyRush,Deluxe,2|5070055,1|AutoMerge,x|Egg,Deluxe,1|,");
		set_remote(ABVariables::LUCKY_EVENT_WEIGHTS, "Egg,77|CandyRush,Deluxe");
		set_remote(ABVariables::LUCKY_EVENT_BOOST_COEFFICIENTS, "Egg,1,3.5|AutoMerge,4|CandyRush,Deluxe,5,6");
		Lucky::setup();
		const auto egg = [] { return Lucky::get_definition(Type::Egg, false); };
		// The weight is cached, so it has to be computed anew before it is read. The comma
		// operator does both in one expression.
		const auto weight = [&] { return egg()->cache_weight(), egg()->Weight(); };
		// The lower of the accepted levels 3 and 2 counts. Had either of the entries with level 1
		// been accepted, the result would be 1.
		CHECK(Lucky::PlayerLevelRequirement() == 2);
		// The level "x" cannot be read, so the requirement stays at INT32_MAX, which no player
		// reaches.
		CHECK(Lucky::get_definition(Type::AutoMerge, false)->PlayerLevelRequirement() == INT32_MAX);
		// "AutoMerge,4" lacks its second number, and the entry is dropped whole instead of being
		// applied by half.
		CHECK(Lucky::get_definition(Type::AutoMerge, false)->CoefficentProduct() == 0);
		CHECK(Lucky::get_definition(Type::CandyRush, true)->CoefficentVideo() == 6);
		// The product coefficient was sent as 1 but reads back as 2, while the video's 3.5 is kept
		// as sent.
		CHECK((weight() == 77 && egg()->CoefficentProduct() == 2 && egg()->CoefficentVideo() == 3.5));

		set_remote(ABVariables::LUCKY_EVENT_WEIGHTS, "");
		set_remote(ABVariables::LUCKY_EVENT_BOOST_COEFFICIENTS, "");
		// Set-up does not build on what the earlier entries left behind: the weight falls from 77
		// to 1 and the video coefficient from 3.5 to 0.
		Lucky::setup();
		CHECK((weight() == 1 && egg()->CoefficentVideo() == 0));

		// In "90,60" the upper limit lies below the lower one, and the lower one wins. A text
		// without two readable numbers gives exactly 60 seconds, so "45" does not mean 45.
		for (const auto& [range, seconds] :
		     std::map<std::string, double>{{"90,60", 90}, {"45", 60}, {"a,b", 60}, {"500,600", -1}}) {
			CAPTURE(range);
			set_remote(ABVariables::LUCKY_EVENT_COOLDOWN_RANGE, range.c_str());
			Lucky::refresh();
			const double cooldown = Lucky::get_random_cooldown();
			// A negative number stands for a range that is cut to the authored limits of 180 and 240 seconds.
			CHECK((seconds > 0 ? cooldown == seconds : cooldown >= 180 && cooldown <= 240));
		}
	});
}

TEST_CASE("lucky: the first event is cash, and later ones depend on the level, their weights and the board")
{
	play_unlocked([] {
		const auto draw = [] {
			std::map<std::pair<Type, bool>, int> counts;
			for (int i = 0; i < 2000; ++i) {
				const auto definition = Lucky::get_definition_random();
				++counts[{definition->LuckyEventType(), definition->IsDeluxe()}];
			}
			return counts;
		};
		PlayerManager::set_Level(5);
		// Until the first claim, 2000 draws give one and the same kind of event. The claim below
		// lifts that restriction.
		CHECK(draw().size() == 1);
		CHECK(Lucky::get_boost_source(make_event(Type::AutoMerge)) == BoostSource::Invalid);
		Lucky::claim(make_event(Type::CurrencySoft));

		CurrencyManager::remove_all(CurrencyType::Soft, CurrencySource::Debug); // auto-merge needs cash
		auto counts = draw();
		CHECK(counts.size() == 2);
		// A share of 11 in 31 makes about 710 of the 2000 draws. The tolerance is about 71, more
		// than three times the standard deviation of 21, so chance rarely fails this check.
		CHECK(counts[{Type::CandyPlural, false}] == Approx(2000 * 11 / 31.0).epsilon(0.1));
		CurrencyManager::add_amount(CurrencyType::Soft, 1e6, CurrencySource::Debug);
		CHECK(draw().contains({Type::AutoMerge, false}));

		PlayerManager::set_Level(16);
		CHECK(draw().contains({Type::CandyRush, true}));
		while (BoardManager::get_num_empty_sockets() > 1) BoardManager::create_candy(CandySource::UnitTest);
		// The loop above leaves one empty socket, which is too few for a candy rush.
		CHECK(!Lucky::is_available(Lucky::get_definition(Type::CandyRush, false)));
	});
}

TEST_CASE("lucky: deluxe events need a way to pay, an ordinary claim between them, and have a daily limit")
{
	play_unlocked([] {
		const auto is_available = [] {
			return Lucky::is_available(Lucky::get_definition(Type::CandyRush, true));
		};
		CHECK(!is_available());
		allow_boosts();
		// Each round claims a deluxe event, finds the next one blocked, and unblocks it with an
		// ordinary claim. The fifth round also ends with an ordinary claim, so the refusal after
		// the loop can come only from the daily limit.
		for (int claims = 0; claims < 5; ++claims) {
			CHECK(is_available());
			Lucky::claim(make_event(Type::CandyRush, /*is_deluxe=*/true));
			CHECK(!is_available());
			Lucky::claim(make_event(Type::CurrencySoft));
		}
		CHECK(!is_available());
		pass(Main::SecondsUntilMidnight() + 1);
		CHECK(Lucky::NumDeluxeRemaining() == 5);
	});
}

TEST_CASE("lucky: a box or a timed event delays the next event, and a pause does not use up time")
{
	play_unlocked([] {
		// Equal limits take the chance out of the cooldown, so the times below can be checked
		// exactly.
		set_remote(ABVariables::LUCKY_EVENT_COOLDOWN_RANGE, "60,60");
		Lucky::refresh();
		run_until([] { return bool(BoardManager::get_lucky_event_box()); }, 2);
		// A box is already on the board, so the trigger leaves no event pending and the full
		// cooldown of 60 seconds starts again.
		Lucky::trigger_lucky_event(LuckyEventSource::Debug);
		CHECK(!Lucky::Pending());
		CHECK(Lucky::SecondsUntilNextEvent() == Approx(60));

		tap_box();
		pass(61);
		Lucky::claim(make_event(Type::AutoMerge));
		// The 30 seconds of the timed event count twice on top of the cooldown: 60 + 2 * 30 = 120.
		CHECK(Lucky::SecondsUntilNextEvent() == Approx(60 + 2 * 30));
		Lucky::pause_active_time_event();
		pass(100);
		// Pausing twice must not lose what the first pause saved. After 200 paused seconds, both
		// the 30 and the 120 seconds are still there.
		Lucky::pause_active_time_event();
		pass(100);
		Lucky::unpause_active_time_event();
		CHECK(Lucky::ActiveSecondsRemaining() == Approx(30));
		CHECK(Lucky::SecondsUntilNextEvent() == Approx(120));

		Lucky::claim(make_event(Type::AnimalProfit));
		CHECK((Lucky::get_coefficient(Type::AnimalProfit) == 2 && !Lucky::is_active(Type::AutoMerge)));
		// An egg is not a timed event, so it is not accepted as the active one and the animal
		// profit stays in force.
		Lucky::set_ActiveTimedEvent(std::make_shared<LuckyEventTimedEffect>(make_event(Type::Egg)));
		CHECK(Lucky::is_active(Type::AnimalProfit));
	});
}

TEST_CASE("lucky: a boost multiplies the drawn amount, lengthens a timed event or replaces the egg")
{
	play_unlocked([] {
		const auto cash = make_event(Type::CurrencySoft);
		const double base = cash->Amount();
		// A pending boost is only an offer: it reports its factor of 10 but leaves the amount
		// alone.
		cash->set_pending(BoostSource::Product);
		CHECK((cash->Amount() == base && cash->CoefficientBoostPending() == 10));
		// The video's factor of 5 is applied, not the factor of 10 from the product that was
		// pending.
		cash->apply_incent(/*is_video=*/true);
		CHECK(cash->CurrencyDelta()->Amount() == 5 * base);
		CHECK(cash->claim());
		CHECK(!cash->claim());

		const int32_t highest = PlayerManager::get_candy_level_max();
		CHECK(make_event(Type::CandyPlural)->CandyDefinition()->Level() == highest);
		const auto single = make_event(Type::CandySingle);
		single->apply_boost(BoostSource::Video);
		CHECK(single->CandyDefinition()->Level() == highest + 2);
		CHECK(single->get_description() == "You found 2 candies!");

		// The eggs are drawn at random, so a single round could pass by luck even if the boost
		// were able to draw the shown egg again.
		for (int i = 0; i < 20; ++i) {
			const auto egg = make_event(Type::Egg);
			const auto shown = egg->EggDefinition();
			egg->apply_boost(BoostSource::Product);
			CHECK((egg->EggDefinition() != shown && egg->Amount() == 1));
		}

		VIPManager::set_Level(VIPManager::MaxLevel());
		const auto timed = make_event(Type::AnimalProfit);
		timed->apply_boost(BoostSource::Video);
		// Event and boost give 60 seconds together, which the highest VIP level triples to 180.
		// The factor of 2 on the profit is not boosted.
		CHECK((timed->Duration() == (30 + 30) * 3 && timed->Amount() == 2));
		// claim() returns false for this timed event, so false does not always mean that a reward
		// found no room.
		CHECK(!timed->claim());

		const auto deluxe = make_event(Type::CandyRush, /*is_deluxe=*/true);
		deluxe->apply_incent(/*is_video=*/true);
		// For a deluxe event the video pays for the event itself. It becomes ready but does not
		// count as boosted.
		CHECK((deluxe->IsDeluxeReady() && !deluxe->IsBoosted() && deluxe->Duration() == 90 + 30));
	});
}

TEST_CASE("lucky: candies are limited to the highest level and to the room in the queue")
{
	play_unlocked([] {
		// Writes into the definition itself, so that the drawn level would lie far above the last
		// candy and has to be cut.
		engine::find_field(*Lucky::get_definition(Type::CandySingle, false), "value_aux").as<float>() = 100;
		CHECK(make_event(Type::CandySingle)->CandyDefinition()->Level() ==
		      CandyManager::NumCandyDefinitions());

		QueueManager::enqueue(CandyManager::get_definition(1), QueueManager::QUEUE_LIMIT - 1,
		                      CandySource::UnitTest);
		// One free place is enough for the claim to succeed, and the queue then stands exactly at
		// its limit.
		CHECK(make_event(Type::CandyPlural)->claim());
		CHECK(QueueManager::IsMaxed());
		const auto refused = make_event(Type::CandyPlural);
		CHECK(!refused->claim());
		// Even a refused reward schedules the next event. Otherwise a full queue would bring the
		// events to a halt.
		Lucky::claim(refused);
		CHECK(Lucky::TimeNextEvent() > 0);
	});
}

TEST_CASE("lucky: a boost that was declined twenty times is not offered again until any boost is bought")
{
	play_unlocked([] {
		allow_boosts();
		for (int i = 0; i < 20; ++i) {
			const auto event = make_event(Type::AutoMerge);
			// An offer that is pending when the event is claimed without a purchase counts as
			// declined. The twentieth offer is still made, the next one is not.
			event->set_pending(Lucky::get_boost_source(event));
			CHECK(event->BoostSourcePending() == BoostSource::Product);
			Lucky::claim(event);
		}
		CHECK(!Lucky::is_available_product(Type::AutoMerge, false));
		CHECK(!Lucky::is_available_product(Type::CurrencySoft, false)); // its price is 0

		ProductLuckyEvent* const product = ProductManager::get<ProductLuckyEvent>(Type::CandyPlural, false);
		REQUIRE(product);
		const double gems = balance(CurrencyType::Premium);
		// A purchase without an event fails before any gems are taken, and it leaves the count of
		// declined offers as it was.
		CHECK(!product->purchase({}));
		CHECK((balance(CurrencyType::Premium) == gems && ProductLuckyEvent::DeclineCounter() == 20));
		// Buying a boost for candies also brings back the offer for auto-merge, because the count
		// is shared by all types.
		CHECK(product->purchase({make_event(Type::CandyPlural)}));
		CHECK(Lucky::is_available_product(Type::AutoMerge, false));
	});
}
