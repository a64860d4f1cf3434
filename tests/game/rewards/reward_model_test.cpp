// Reward texts, definitions, records, bundles and pools.
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/board/board_manager.h"
#include "game/board/candy_definition.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/enums/candy_source.h"
#include "game/rewards/reward_queries.h"
#include "tests/game/rewards/reward_fixture.h"

#include <set>

using namespace reward_fixture;
using std::make_shared;

namespace {

std::string id_of(const std::string& text)
{
	const Ptr<RewardDefinition> definition = RewardManager::parse_definition(text);
	return definition ? definition->UniqueID() : "none";
}

double num_candies() { return QueueManager::NumCandy(); }

// Counts eggs and egg boxes, on the board or in the queue.
double s_num_eggs = 0;
void count_egg() { ++s_num_eggs; }
struct EggCounter : StaticListening<EggCounter> {
	static void start()
	{
		listen<&count_egg>(BoardManager::on_egg_created_event);
		listen<&count_egg>(BoardManager::on_egg_box_created_event);
	}
};
double num_eggs() { return s_num_eggs + QueueManager::NumEgg(); }

int s_num_claims = 0;
void count_claim(const Ptr<RewardBase>&) { ++s_num_claims; }

RewardDefinitions draw(const RewardDefinitions& definitions, const RewardBlacklist& blacklist = {})
{
	return RewardPool(definitions, 1, RewardSource::Debug).get_random_definitions(blacklist);
}

} // namespace

TEST_CASE("a reward text gives the right definition, and a reward made from it is granted once")
{
	play_game([] {
		const auto soft = [] { return balance(CurrencyType::Soft); };
		const auto tickets = [] { return balance(CurrencyType::TokenGachaSilver); };
		const auto owns_sphinx = [] { return double(bool(AnimalManager::get_animal(AnimalType::Sphinx))); };
		const auto num_animals = [] { return double(AnimalManager::NumAnimals()); };
		const struct {
			std::string text;
			std::string id;
			double (*measure)();
			double least;
			double most;
		} CASES[] = {
		    {"Candy,A:8,L:-2", "Wood|W:001|L:-2|008", num_candies, 8, 8},
		    {"Soft,1200-1225", "Wood|W:001|Wood|Soft|1200-1225", soft, 1200, 1225},
		    {"Premium,A:250,W:1", "Wood|W:001|Wood|Premium|250", gems, 250, 250},
		    {"TokenGachaSilver,A:1,W:1", "Wood|W:001|Wood|TokenGachaSilver|001", tickets, 1, 1},
		    {"TokenGachaSilver,5", "Wood|W:001|Wood|TokenGachaSilver|005", tickets, 5, 5},
		    {"Candy,A:3", "Wood|W:001|L:-1|003", num_candies, 3, 3},
		    {"Sphinx", "Wood|W:001|Sphinx", owns_sphinx, 1, 1},
		    {"Rare,Animal", "Wood|W:001|Rare", num_animals, 1, 1},
		    {"Bronze,Basic_01_02,Box", "Bronze|W:001|Bronze|Basic_01_02", num_eggs, 1, 1},
		    {"Basic_01_03", "Wood|W:001|Wood|Basic_01_03", num_eggs, 1, 1},
		    {"CandyLevel,x3", "Wood|W:001|A:3", num_candies, 0, 0},
		};
		EggCounter::start();
		RewardBase::on_reward_claimed_event.add<&count_claim>();
		for (const auto& each : CASES) {
			CAPTURE(each.text);
			CHECK(id_of(each.text) == each.id);
			const Ptr<RewardBase> reward = reward_of(each.text);
			REQUIRE(reward);
			const double before = each.measure();
			s_num_claims = 0;
			CHECK_FALSE(reward_of(each.text, RewardSource::Preview)->claim());
			CHECK(reward->claim());
			CHECK_FALSE(reward->claim());
			CHECK(s_num_claims == 1);
			CHECK(each.measure() - before >= each.least);
			CHECK(each.measure() - before <= each.most);
		}

		// The player owns the sphinx by now.
		const auto duplicate = std::dynamic_pointer_cast<RewardAnimal>(reward_of("Sphinx"));
		const double treats = balance(CurrencyType::Treat);
		CHECK(duplicate->claim());
		CHECK_FALSE(duplicate->Animal());
		CHECK(duplicate->DuplicatePay().Amount() ==
		      AnimalManager::get_currency_treat_amount(duplicate->AnimalDefinition()));
		CHECK(balance(CurrencyType::Treat) == treats + duplicate->DuplicatePay().Amount());
		CHECK(id_of("Bronze,Basic_01_02,Canine,Box") == "Bronze|W:001|Bronze|Basic_01_02|Canine");
		CHECK_FALSE(reward_of("Bronze,Basic_01_02,Canine,Box")->claim()); // No such egg is authored.
		CHECK_FALSE(reward_of("Platinum"));
		const auto crate = RewardManager::create_rewards(definitions_of("Platinum")[0], RewardSource::Debug);
		CHECK(crate->TierType() == TierType::Platinum);
		CHECK(reward_of("Soft,1200-1225", RewardSource::Tutorial)->Amount() == 1225);
	});
}

TEST_CASE("malformed reward texts give a harmless definition or none")
{
	play_game([] {
		const std::pair<std::string, std::string> CASES[] = {
		    {"", "none"},
		    {" , ,", "none"},
		    {"soft,100", "none"},
		    {"1900,100", "none"},
		    {"Rare", "none"},
		    {"Invalid,-,:,A:,\xff", "none"},
		    {"Platinum", "Platinum|W:001"},
		    {"Global", "Global|W:001"},
		    {"Soft", "Wood|W:001|Wood|Soft|-001"},
		    {"Soft,-", "Wood|W:001|Wood|Soft|000"},
		    {"Soft,-50", "Wood|W:001|Wood|Soft|050"},
		    {"Soft,x-100", "Wood|W:001|Wood|Soft|000-100"},
		    {"Soft,A:10,20-30", "Wood|W:001|Wood|Soft|020-030"},
		    {"Soft,A:99999999999", "Wood|W:001|Wood|Soft|-001"},
		    {" Gold , Soft , A: +7 , W:0", "Gold|W:000|Gold|Soft|007"},
		    {"Soft,A:7,W:heavy", "Wood|W:001|Wood|Soft|007"},
		    {"Soft,A:7,W:1500", "Wood|W:1500|Wood|Soft|007"},
		};
		for (const auto& [text, id] : CASES) {
			CAPTURE(text);
			CHECK(id_of(text) == id);
		}
		CHECK(definitions_of("Soft,1|nonsense||Candy,A:1").size() == 2);

		const double soft = balance(CurrencyType::Soft);
		reward_of("Soft")->claim();
		CHECK(balance(CurrencyType::Soft) == soft);
		CHECK_FALSE(reward_of("Candy")->claim());
		CHECK_FALSE(reward_of("CandyLevel,999")->claim());
		CHECK_FALSE(RewardManager::create_rewards(definitions_of("Global")[0], RewardSource::Debug));
		const auto level_of = [](const char* text) {
			return std::static_pointer_cast<RewardCandy>(reward_of(text))->CandyDefinition()->Level();
		};
		CHECK(level_of("Candy,A:1,L:-2147483648") == 1);
		CHECK(level_of("Candy,A:1,L:2147483647") == CandyManager::NumCandyDefinitions());
	});
}

TEST_CASE("a reward definition is found by its id or by a text that describes it")
{
	play_game([] {
		CHECK(RewardDefinitionCurrency(CurrencyType::Soft, 25e9).UniqueID().ends_with("|2.500000e010"));
		const RewardPool pool(definitions_of("Gold,Soft,1000-2500,W:5|Gold,Sphinx|Gold,Basic_01_03,Canine"),
		                      1, RewardSource::Debug);
		const std::pair<std::string, bool> CASES[] = {
		    {"Gold|Soft|1000-2500", true},
		    {"Gold|W:005|Soft|1000-2500", true},
		    {"Gold|W:001|Soft|1000-2500", false},
		    {"Wood|Soft|1000-2500", false},
		    {"Gold|Premium|1000-2500", false},
		    {"Gold|Soft|1000", false},
		    {"Gold|Sphinx", true},
		    {"Gold|Basic_01_03|Canine", true},
		    {"Gold|Basic_01_03", false},
		    {"", false},
		};
		for (const auto& [id, is_found] : CASES) {
			CAPTURE(id);
			CHECK(bool(pool.get_definition(id)) == is_found);
		}
		const Ptr<RewardDefinition> authored = RewardManager::get_pool(TierType::Gold)->Definitions().back();
		CHECK(RewardManager::get_definition(authored->UniqueID()) == authored);
		CHECK(RewardManager::get_definition("Soft,1200-1225")->TierType() == TierType::Wood);
	});
}

TEST_CASE("a reward bundle merges equal rewards except eggs, and is claimed once")
{
	play_game([] {
		const Ptr<RewardBundle> bundle =
		    bundle_of("Basic_01_02,S:3|Treat,100,S:2,A:100|Premium,S:1,A:5|Treat,A:50|Basic_01_02,S:3");
		REQUIRE(bundle->NumRewards() == 4);
		CHECK(bundle->TierType() == TierType::Bronze);
		CHECK(bundle->get_reward(0)->Amount() == 5);
		CHECK(bundle->get_reward(1)->Amount() == 150);
		CHECK_FALSE(bundle->get_reward(4));

		bundle->add(reward_of("Treat,A:1", RewardSource::Quest)); // another source
		bundle->add(CurrencyType::Treat, 10, RewardSource::Debug);
		CHECK(bundle->NumRewards() == 4);

		EggCounter::start();
		const double eggs = num_eggs();
		CHECK(bundle->claim());
		CHECK_FALSE(bundle->claim());
		CHECK(treats() == 160);
		CHECK(num_eggs() == eggs + 2);
		CHECK(bundle->get_reward<RewardEgg>()->Egg()->IsReadyToHatch());

		const auto mixed = make_shared<RewardBundle>(
		    TierType::Global, Rewards{reward_of("Treat,A:1"), reward_of("Treat,A:1", RewardSource::Quest)});
		CHECK(mixed->NumRewards() == 2);
		CHECK(mixed->RewardSource() == RewardSource::Invalid);
		CHECK(mixed->TierType() == TierType::Wood);
		mixed->get_reward(0)->claim();
		CHECK_FALSE(mixed->claim());
		CHECK_FALSE(bundle_of("Treat,A:1", RewardSource::Preview)->claim());
		CHECK(treats() == 161);
	});
}

TEST_CASE("a candy reward queues what fits, and stays unclaimed if nothing does")
{
	play_game([] {
		const int32_t room = QueueManager::QUEUE_LIMIT - QueueManager::NumQueued();
		QueueManager::enqueue(CandyManager::get_definition(1), room - 3, CandySource::Reward);
		CHECK(reward_of("Candy,A:8")->claim());
		CHECK(QueueManager::NumQueued() == QueueManager::QUEUE_LIMIT);

		RewardBase::on_reward_claimed_event.add<&count_claim>();
		const Ptr<RewardBundle> bundle = bundle_of("Candy,A:8");
		CHECK(bundle->claim());
		CHECK_FALSE(bundle->get_reward(0)->IsClaimed());
		CHECK(s_num_claims == 0);
	});
}

TEST_CASE("a reward pool draws different definitions, and none that is unavailable or blacklisted")
{
	play_game([] {
		const RewardDefinitions six =
		    definitions_of("Silver,Soft,A:1|Soft,A:2|Treat,A:1|Premium,A:1|Candy,A:1|Basic_01_02");
		RewardBlacklist blacklist;
		blacklist.add(CurrencyType::Soft);
		blacklist.add<RewardDefinitionEgg, RewardDefinitionRange>(); // Only the exact class counts.
		for (int i = 0; i < 50; ++i) {
			const RewardDefinitions drawn = draw(six);
			CHECK(std::set(drawn.begin(), drawn.end()).size() == 4);
			const RewardDefinitions rest = draw(six, blacklist);
			CHECK(std::set(rest.begin(), rest.end()) == std::set{six[2], six[3], six[4]});
		}
		CHECK(draw(definitions_of("Gold,Soft,A:1|Gold,Soft,A:1|Soft,A:2,W:0")).size() == 1);
		CHECK(draw(definitions_of("Global,Soft,A:1")).empty());

		const std::string UNAVAILABLE[] = {"Festival,A:1",
		                                   "TokenFortuneWheel,A:1",
		                                   "TokenGachaBronze,A:1",
		                                   "TokenQuestSkip,A:1",
		                                   "VIPTime,A:1",
		                                   "Hybrid",
		                                   "Yeti",
		                                   "Legendary,Animal"};
		for (const std::string& text : UNAVAILABLE) {
			CAPTURE(text);
			CHECK(draw(definitions_of(text)).empty());
		}
		reward_of("Treat,A:1", RewardSource::Quest)->claim();
		CHECK(draw(definitions_of("TokenQuestSkip,A:1")).size() == 1);

		const RewardDefinitionBoardSocket two_sockets(2);
		BoardManager::add_sockets(16 - BoardManager::NumSockets());
		CHECK(RewardManager::is_available(&two_sockets));
		RewardManager::create_reward(make_shared<RewardDefinitionBoardSocket>(1), RewardSource::Debug)
		    ->claim();
		CHECK_FALSE(RewardManager::is_available(&two_sockets));

		const auto old = std::static_pointer_cast<RewardCurrency>(reward_of("Silver,Treat,A:1"));
		for (int i = 0; i < 50; ++i) {
			const Ptr<RewardBase> exchange = RewardManager::create_reward_exchange(old, RewardSource::Debug);
			CHECK(exchange->TierType() == TierType::Silver);
			CHECK_FALSE(QuibHelper::contains_reward({exchange}, CurrencyType::Treat));
		}
	});
}

TEST_CASE("the common tier, source and currencies of rewards and the text of their chances are right")
{
	play_game([] {
		using namespace QuibHelper;
		using enum TierType;
		const auto rewards_of = [](std::initializer_list<TierType> tiers) {
			Rewards rewards = {nullptr};
			for (const TierType tier : tiers)
				rewards.push_back(
				    make_shared<RewardBase>(make_shared<RewardDefinition>(tier), RewardSource::Quest));
			return rewards;
		};
		CHECK(get_tier_type(rewards_of({Gold, Gold})) == Gold);
		CHECK(get_tier_type(rewards_of({Gold, Global})) == Invalid);
		CHECK(get_tier_type(rewards_of({Gold, Silver})) == Invalid);
		CHECK(get_tier_types(rewards_of({Silver, Gold, Silver})) == std::vector{Silver, Gold});
		CHECK(get_tier_types(rewards_of({Silver, Global})).empty());
		CHECK(get_tier_type_max(rewards_of({Wood, Invalid, Bronze})) == Bronze);
		CHECK(get_tier_type_max(Rewards()) == Invalid);

		const Rewards rewards = rewards_of({Gold, Gold});
		CHECK(get_reward_source(rewards) == RewardSource::Quest);
		rewards.back()->set_RewardSource(RewardSource::Festival);
		CHECK(get_reward_source(rewards) == RewardSource::Invalid);

		RewardDefinitions definitions = definitions_of("Soft,A:1|Candy,A:1|XP,A:1|Soft,A:2");
		definitions.push_back(nullptr);
		CHECK(get_currency_types(definitions) == std::vector{CurrencyType::Soft, CurrencyType::XP});
		remove_all(definitions, {CurrencyType::XP});
		CHECK(definitions.size() == 3); // The null entry went too.

		const RewardDefinitions chances = definitions_of("Candy,A:1,W:1|Candy,A:2,W:999|CandyLevel,A:1,W:0");
		CHECK(get_probability_info(chances, /*hide_zero_weights=*/true) == "Candy: 1%\nCandies: 99%\n");
		CHECK(get_probability_info(chances, /*hide_zero_weights=*/false).ends_with("99%\nCandy: 1%\n"));
	});
}
