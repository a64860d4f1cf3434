#include "tests/support/restart_comparison.h"

#include "app/program.h"
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "engine/system/files.h"
#include "engine/ui/label.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/services/session/network_state_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_menu.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/save/save_system.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_base.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/enum_list.h"
#include "platform/overlay.h"
#include "platform/servers/time_server.h"
#include "tests/support/festival.h"
#include "tests/support/player.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <filesystem>
#include <iterator>
#include <sstream>
#include <vector>

using namespace game;
using engine::Date;
using engine::name_of;

namespace {

using Lines = std::vector<std::string>;

constexpr const char* START_NOTE = "start.note"; // the time, then "online" or "offline"
constexpr const char* STATE_NOTE = "state.note";

// ---- Frames in which the device clock, and with it the game clock, stands still

void idle(double seconds)
{
	constexpr float SECONDS_A_FRAME = 0.05f;
	for (double passed = 0; passed < seconds; passed += SECONDS_A_FRAME) Player::step(1, SECONDS_A_FRAME);
}

bool is_at_home()
{
	return !platform::Overlay::newest() && PopupManager::stack().empty() &&
	       !ScreenManager::is_reward_pending() && Program::advance_to_habitat();
}

// Closes whatever is open with the back key.
void go_home()
{
	constexpr int32_t MAX_PRESSES = 300; // Rewards can be many, and some take several presses.
	for (int32_t press = 0; !is_at_home(); ++press) {
		REQUIRE(press < MAX_PRESSES);
		const bool is_locked = UIManager::IsInputLocked() || ScreenManager::is_any_transitioning();
		const bool is_home =
		    !platform::Overlay::newest() && PopupManager::stack().empty() && ScreenManager::is_home_active();
		if (!is_locked && !is_home) Player::tap(engine::Key::Escape);
		idle(0.5);
	}
}

// Waits for what the game does by itself: it opens popups that are due, updates its badges, recalculates, and
// ends a festival a minute after its last reward was claimed.
void settle()
{
	go_home();
	idle(65);
	go_home();
}

// ---- What the player has and is offered

class Description {
public:
	template<class... Values> void add(const Values&... values)
	{
		std::ostringstream line;
		line.precision(10);
		(line << ... << values);
		std::string text = line.str();
		std::ranges::replace(text, '\n', ' ');
		m_lines.push_back(text);
	}
	Lines sorted() &&
	{
		std::ranges::sort(m_lines);
		return std::move(m_lines);
	}

private:
	Lines m_lines;
};

void describe_income(Description& text)
{
	text.add("income ", ProfitManager::ProfitPerSecond(), ", without boosts ",
	         ProfitManager::ProfitPerSecondNoTimedBonus());
	for (const Ptr<Animal>& animal : AnimalManager::get_animals())
		if (animal)
			text.add(name_of(animal->AnimalType()), " in socket ", animal->SocketIndex(), " earns ",
			         animal->Profit(), " every ", animal->Maturation(), " s, wants ", animal->FeedGoal(),
			         ", boosted until ", animal->FeedBoost() ? animal->FeedBoost()->TimeEnd() : 0);
}

void describe_progress(Description& text)
{
	text.add("level ", PlayerManager::Level(), ", level-up waits: ", PlayerManager::IsPendingLevelUp());
	text.add("candies ", PlayerManager::get_candy_level_min(), " to ", PlayerManager::get_candy_level_max(),
	         ", merged up to ", PlayerManager::get_merge_level_max(), ", quick buy ",
	         CandyManager::QuickBuy());
	text.add("habitat ", name_of(HabitatManager::FurthestAcquired()), ", the next costs ",
	         HabitatManager::ActiveObjective() ? HabitatManager::ActiveObjectiveGoal() : 0);
	text.add("egg ", EggManager::get_progress_percent(EggManager::ActiveObjective()));
	for (const CurrencyType type : EnumList::all<CurrencyType>())
		if (CurrencyManager::is_valid(type)) text.add(name_of(type), " ", CurrencyManager::get_amount(type));
}

void describe_festival(Description& text)
{
	text.add("festival ", name_of(FestivalManager::ActiveFestivalType()), " ",
	         name_of(FestivalManager::FeatureState()), " for ", FestivalManager::SecondsCountdown(), " s, ",
	         FestivalManager::NumRewardsReady(), " rewards ready");
	for (const Ptr<MetaObjective>& track : FestivalManager::get_meta_objectives())
		if (track)
			text.add(track->DisplayName(), " open: ", track->IsUnlocked(), ", reached ",
			         track->get_progress(), ", ready ", track->get_num_rewards_ready());
}

// Refreshes each product first, as its widget does before showing it. Leaves out the products whose prices
// are set by the popups that sell them.
void describe_products(Description& text)
{
	constexpr std::string_view OF_POPUPS[] = {"ProductAnimalEvolve", "ProductCurrencySoftExchange",
	                                          "ProductWelcomeBack"};
	for (const auto& [class_name, products] : ProductManager::Catalogue())
		for (const auto& product : products) {
			if (!product || std::ranges::count(OF_POPUPS, product->class_name())) continue;
			product->refresh();
			text.add(product->SaveKeyBase(), " ", product->DisplayName(), " for ", product->DisplayPrice(),
			         ", available ", product->IsAvailable(), ", affordable ", product->IsAffordable(),
			         ", free ", product->IsFree(), ", reduced ", product->IsAffectedByPerk());
		}
}

void describe_times(Description& text)
{
	text.add("daily reward at ", DailyRewardManager::TimeAvailable());
	text.add("free crate in ", ProductManager::ProductRewardFreeSecondsRemaining());
	text.add("pack until ", ProductManager::PackTimeEnd());
	text.add("next day at ", Main::Midnight());
}

Lines describe_values()
{
	Description text;
	describe_income(text);
	describe_progress(text);
	describe_festival(text);
	describe_products(text);
	describe_times(text);
	return std::move(text).sorted();
}

// ---- What the player reads

// Parts of the interface whose texts may differ after a restart.
constexpr std::string_view CHANGING_PARTS[] = {
    "Fly-offs",                 // shown for a moment
    "toaster",                  // shown for a moment
    "PopupCandyUpgrade",        // comes when a box opens by itself
    "panel_widgets_draggable",  // candies and boxes arrive over time
    "widget_queued_objects",    // boxes move from this queue to the board over time
    "widget_button_shop",       // a visit to the shop hides its badge for the session
    "widget_button_increment",  // choosing the highest candy hides its badge for the session
    "WidgetAnimalBubble",       // shown over one animal after another
    "WidgetAnimalRadial",       // an animal's menu that a tap has opened
    "widget_profit_per_second", // details that a tap has opened
    "widget_info",              // details that a tap has opened
    "widget_habitat_complete",  // shown until the player taps it
    "widgets_scrollable",       // the map keeps its scroll position
};

void describe_texts(Description& text, std::string_view screen)
{
	for (const engine::UILabel* const label :
	     engine::Loop::current().root().all_in_children<engine::UILabel>(/*with_inactive=*/false)) {
		const std::string place = label->describe();
		const bool is_changing = std::ranges::any_of(
		    CHANGING_PARTS, [&](std::string_view part) { return place.find(part) != place.npos; });
		if (!is_changing && label->object().active_in_hierarchy() && label->total_alpha() > 0)
			text.add(screen, ": ", place, " says ", label->text());
	}
}

// Leaves out the collection, which keeps its scroll position. describe_income() has the same numbers.
Lines describe_screens()
{
	Description text;
	describe_texts(text, ScreenHabitat::CLASS_NAME);
	std::vector<std::string_view> screens{ScreenMap::CLASS_NAME, ScreenMenu::CLASS_NAME,
	                                      ScreenShop::CLASS_NAME, ScreenFortuneWheel::CLASS_NAME};
	if (FestivalManager::FeatureState() != FeatureState::Invalid)
		screens.insert(screens.end(),
		               {ScreenFestivalLauncher::CLASS_NAME, ScreenFestivalObjectives::CLASS_NAME});
	for (const std::string_view screen : screens) {
		ScreenManager::show(screen, {UISource::DebugMenu});
		idle(3);
		describe_texts(text, screen);
		go_home();
	}
	return std::move(text).sorted();
}

// ---- The comparison

void check_equal(const Lines& before, const Lines& after, const std::string& what)
{
	Lines missing;
	Lines added;
	std::ranges::set_difference(before, after, std::back_inserter(missing));
	std::ranges::set_difference(after, before, std::back_inserter(added));
	for (const std::string& line : missing) FAIL_CHECK("only before " << what << ": " << line);
	for (const std::string& line : added) FAIL_CHECK("only after " << what << ": " << line);
}

void recalculate()
{
	for (const Ptr<Animal>& animal : AnimalManager::get_animals())
		if (animal) animal->set_dirty();
	CandyManager::refresh();
	EggManager::refresh();
	FestivalManager::refresh();
	HabitatManager::refresh();
	PlayerManager::refresh();
	ProductManager::refresh();
	AlertManager::update_alerts();
	idle(1);
}

// Sets the device clock half a second past the given whole second. The daily reset is at a whole second, so a
// countdown to it could otherwise show one second less, depending on how the remaining time was rounded.
void set_clock(const std::string& whole_second)
{
	Date::set_utc_now(Date::parse(whole_second)->add_seconds(0.5));
}

void write(const std::string& path, const Lines& lines)
{
	std::string text;
	for (const std::string& line : lines) text += line + "\n";
	CHECK(engine::replace_file(path, text));
}

Lines read(const std::string& path)
{
	Lines lines;
	std::istringstream text(engine::read_file(path).value_or(""));
	for (std::string line; std::getline(text, line);) lines.push_back(line);
	return lines;
}

} // namespace

void describe_before_restart(const std::string& folder, const std::string& restarted)
{
	const std::string now = Date::utc_now().add_seconds(1).text() + "Z";
	set_clock(now);
	settle();
	LuckyEventManager::complete_lucky_event(); // A running one ends with the launch.
	idle(1);
	const Lines values = describe_values();
	Main::save();
	REQUIRE(SaveSystem::finish_writing());
	// Opening the screens marks new content as seen, so the data is copied first.
	std::filesystem::copy(folder, restarted, std::filesystem::copy_options::recursive);

	write(restarted + "/" + START_NOTE,
	      {now, hadrix::NetworkStateManager::isConnected() ? "online" : "offline"});
	Lines state = describe_screens();
	state.insert(state.end(), values.begin(), values.end());
	std::ranges::sort(state);
	write(restarted + "/" + STATE_NOTE, state);
	recalculate();
	check_equal(values, describe_values(), "a recalculation");
}

void check_after_restart(const std::string& restarted)
{
	const Lines note = read(restarted + "/" + START_NOTE);
	start_with_festivals();
	set_clock(note.at(0));
	if (note.at(1) == "online")
		hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	engine::Random::global().set_seed(77);
	for (int32_t i = 0; i < 1000 && !Main::IsGamePlayable(); ++i) idle(0.05);
	settle();
	Lines state = describe_values();
	std::ranges::copy(describe_screens(), std::back_inserter(state));
	std::ranges::sort(state);
	check_equal(read(restarted + "/" + STATE_NOTE), state, "a restart");
}
