#include "engine/core/developer_build.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/objects/scene_object.h"
#include "engine/system/cryptography.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "game/base/game_settings.h"
#include "game/save/save_object_base.h"
#include "game/save/save_state_exporter.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/child_process.h"

#include <csignal>
#include <doctest/doctest.h>
#include <limits>

using namespace game;
using engine::Date;

namespace {

// An empty store in a folder of its own.
struct EmptyStore {
	ScratchFolder folder;
	std::string path;
	EmptyStore()
	{
		engine::set_data_folder(folder.path);
		path = SaveStateExporter::get_save_file_path("QuibSave");
		REQUIRE(SaveSystem::load_game_state());
	}
	~EmptyStore() { SaveSystem::finish_writing(); } // A later write would create the folder again.
	bool save() const { return SaveSystem::save_game_state().has_value() && SaveSystem::finish_writing(); }
	size_t count_damaged() const
	{
		size_t count = 0;
		for (const auto& file : engine::list_folder(SaveStateExporter::get_save_directory()))
			count += file.name.ends_with(".damaged");
		return count;
	}
};

struct Egg : SaveObjectBase {
	std::string_view SaveKeyBase() const override { return "Egg::"; }
	void on_save_object_destroy_listener(SaveObjectBase&) override { ++m_num_notices; }
	Saved<int32_t> m_level{this, "Level", 1};
	Saved<std::string> m_name{this, "Name"};
	int m_num_notices = 0; // how often it heard that another object was destroyed
};

} // namespace

TEST_CASE("saves keep the byte format that every version of the game reads")
{
	const EmptyStore store;
	SaveStateExporter::set_IsEncryptionEnabled(false);
	const auto word = [](uint32_t number) { return std::string(reinterpret_cast<const char*>(&number), 4); };
	const std::string none = word(0);
	SaveData integer, text;
	integer.ints["A"] = -2;
	text.strings["K"] = "Zoë";
	CHECK(SaveStateExporter::create_file_header() == word(12) + word(1) + word(0));
	CHECK(SaveStateExporter::build_serialized_bytes({}) == none + none + none + none);
	CHECK(SaveStateExporter::build_serialized_bytes(integer) ==
	      word(1) + word(uint32_t(-2)) + word(1) + "A" + none + none + none);
	const std::string body = none + none + none + word(1) + word(4) + "Zoë" + word(1) + "K";
	CHECK(SaveStateExporter::build_serialized_bytes(text) == body);
	CHECK(SaveStateExporter::parse_data(body + "more")->strings == text.strings);
	const std::string twice = word(2) + word(5) + word(6) + word(1) + "A" + word(1) + "A";
	CHECK(SaveStateExporter::parse_data(twice + none + none + none)->ints.at("A") == 6);

	SaveStateExporter::set_IsEncryptionEnabled(true);
	CHECK(SaveStateExporter::create_file_header() == word(12) + word(1) + word(1));
	const std::string enciphered = *SaveStateExporter::build_serialized_bytes(text);
	CHECK(enciphered != body);
	CHECK(SaveStateExporter::load_from_data(enciphered)->strings == text.strings);
}

TEST_CASE("parsing a truncated save fails, and parsing a randomly changed one does not crash")
{
	SaveData data;
	data.ints = {{"a", 1}, {"b", 2}};
	data.floats["c"] = 3;
	data.doubles["d"] = 4;
	data.strings = {{"e", "five"}, {"f", ""}};
	SaveStateExporter::set_IsEncryptionEnabled(false);
	const std::string body = *SaveStateExporter::build_serialized_bytes(data);
	for (size_t size = 0; size < body.size(); ++size)
		CHECK_FALSE(SaveStateExporter::parse_data(std::string_view(body).substr(0, size)));
	engine::Random random(5);
	for (int i = 0; i < 500; ++i) {
		std::string changed = body;
		for (int k = 0; k < 3; ++k) changed[size_t(random.range(0, int(body.size())))] = char(random.next());
		(void)SaveStateExporter::parse_data(changed);
	}
	SaveStateExporter::set_IsEncryptionEnabled(true);
}

TEST_CASE("values of every type are read back, and only a changed value marks the save as modified")
{
	const EmptyStore store;
	const auto changes = [](auto&& work) {
		SaveSystem::set_IsDataModified(false);
		work();
		return SaveSystem::IsDataModified();
	};
	CHECK(changes([] { SaveSystem::set_int("A::I", 5); }));
	CHECK_FALSE(changes([] { SaveSystem::set_int("A::I", 5); }));
	CHECK(changes([] { SaveSystem::increment_int("A::I", 1); }));
	CHECK_FALSE(changes([] {
		SaveSystem::set_double("A::D", std::numeric_limits<double>::quiet_NaN());
		SaveSystem::set_float("A::F", std::numeric_limits<float>::infinity());
		SaveSystem::set_int("", 5);
		SaveSystem::delete_key<int32_t>("A::I");
	}));
	CHECK_FALSE(SaveSystem::has_key("A::I", SaveKeyType::Int));
	CHECK(SaveSystem::get_double("A::D", 7) == 7);

	const Date date(2018, 1, 1, 0, 0, 0, Date::Utc);
	SaveSystem::set_date("A::Date", date);
	CHECK(SaveSystem::get_string("A::Date") == "5248189634427387904");
	CHECK(SaveSystem::get_date("A::Date") == date);
	for (const char* text : {"soon", "9223372036854775807", "", "12 "}) {
		SaveSystem::set_string("A::Date", text);
		CHECK(SaveSystem::get_date("A::Date", date) == date);
	}

	std::vector<bool> bits(40, false);
	bits[31] = bits[39] = true;
	SaveSystem::set_bit_array("A::Bits", bits);
	CHECK(SaveSystem::get_int("A::Bits00") == std::numeric_limits<int32_t>::min());
	bits.resize(50, false);
	CHECK(SaveSystem::get_bit_array("A::Bits", 50, true) == bits);
	CHECK(SaveSystem::get_bit_array("A::Other", 3, true) == std::vector<bool>(3, true));
	SaveSystem::delete_key("A::Bits", SaveKeyType::BitArray);
	CHECK_FALSE(SaveSystem::has_key("A::Bits01", SaveKeyType::Int));

	engine::SceneObject object, copy;
	object.set_position({1, 2, 3});
	object.set_euler({0, 90, 0});
	SaveSystem::set_position("A::Place", &object);
	SaveSystem::set_rotation("A::Place", &object);
	CHECK_FALSE(SaveSystem::has_key("A::Place", SaveKeyType::Transform));
	copy.set_scale(4);
	SaveSystem::get_transform("A::Place", &copy);
	CHECK(copy.position() == object.position());
	CHECK(copy.euler().y == doctest::Approx(90));
	CHECK(copy.scale() == SaveSystem::ONE);

	SaveSystem::set_int("Old", 3);
	SaveSystem::patch_int("Old", "New", SavePatchType::And);
	CHECK(SaveSystem::get_int("Old") == 3);
	SaveSystem::patch_int("Old", "New", SavePatchType::Max);
	CHECK(SaveSystem::get_int("New") == 3);
	CHECK_FALSE(SaveSystem::has_key("Old", SaveKeyType::Int));

	SaveSystem::set_float("Quest::01", 1);
	SaveSystem::set_string("Quest::", "x");
	SaveSystem::set_int("Quest:", 1);
	SaveSystem::set_int("Quests", 1);
	SaveSystem::delete_matching_keys("Quest::{0}");
	CHECK_FALSE(SaveSystem::has_key("Quest::01", SaveKeyType::Float));
	CHECK_FALSE(SaveSystem::has_key("Quest::", SaveKeyType::String));
	CHECK(SaveSystem::get_int("Quest:") + SaveSystem::get_int("Quests") == 2);
}

TEST_CASE("a saved field always shows the stored value, whoever changed, deleted or loaded it")
{
	const EmptyStore store;
	Saved<double> time{"Main::Time", 3}, same{"Main::Time"}, late;
	CHECK(time == 3);
	CHECK_FALSE(time.is_stored());
	same = 4;
	CHECK(time == 4);
	time += 1;
	CHECK(SaveSystem::get_double("Main::Time") == 5);
	late = 6;
	late.set_key("Main::Time");
	CHECK(late == 5);
	REQUIRE(store.save());
	time.remove();
	CHECK(same == 0);
	CHECK(time == 3);
	REQUIRE(SaveSystem::load_game_state());
	CHECK(time == 5);
	Saved<Date> date{"Main::Date"};
	date = Date(77, Date::Utc);
	CHECK(date.get() == Date(77));
	CHECK(date.get().kind() == Date::Utc);
}

TEST_CASE("destroying a saved object deletes its own keys and no others")
{
	const EmptyStore store;
	Egg second, third;
	second.m_level = 9; // The object has no keys yet, so this is not stored.
	second.cache_save_keys("00000002");
	third.cache_save_keys("00000003");
	CHECK(second.m_level == 1);
	second.m_level = third.m_level = 7;
	second.m_name = third.m_name = "Zoë";
	CHECK(SaveSystem::get_int("Egg::00000003Level") == 7);
	const std::string guid = third.GUID();
	CHECK(guid.size() == 36);
	third.cache_save_keys("00000003");
	CHECK(third.GUID() == guid);

	third.add_listeners();
	third.add_listeners();
	second.destroy();
	CHECK(third.m_num_notices == 1);
	CHECK(second.GUID().empty());
	CHECK(second.Hex() == "00000002");
	CHECK(third.m_level == 7);

	Egg successor; // has the same id as the destroyed object
	successor.cache_save_keys("00000002");
	CHECK(successor.m_level == 1);
	second.m_level = 5;
	second.destroy();
	CHECK(successor.m_level == 1);
	CHECK_FALSE(successor.GUID().empty());
	CHECK(third.m_num_notices == 1);
}

TEST_CASE("an id whose save keys could be mistaken for those of another id is reported")
{
	const EmptyStore store;
	struct Purse : SaveObjectBase {
		std::string_view SaveKeyBase() const override { return ""; }
	};
	static std::string s_reported;
	engine::on_log_event()
	    .add<+[](const std::string& text, const std::string&, engine::LogKind) { s_reported += text; }>();
	const auto is_reported = [](const char* id) {
		s_reported.clear();
		Purse().cache_save_keys(id);
		return s_reported.find(id) != s_reported.npos;
	};
	CHECK_FALSE(is_reported("Gold_"));
	CHECK_FALSE(is_reported("Silver_Old_"));
	CHECK_FALSE(is_reported("Gold_"));
	CHECK(is_reported("Gold_Old_"));
	CHECK(is_reported("Silver_"));
	CHECK(is_reported("Main"));
}

TEST_CASE("a developer build starts from the seed save, and copies its saves to the developer folder")
{
	const EmptyStore store;
	const ScratchFolder shared;
	const std::string seed = shared.path + "/QuibSeed.sav", copy = shared.path + "/QuibSave.sav";
	const auto value = [] { return SaveSystem::get_int("A::Value"); };
	engine::set_developer_build(true);
	GameSettings::Instance().m_developer_folder = shared.path;
	for (const int number : {1, 2}) {
		SaveSystem::set_int("A::Value", number);
		REQUIRE(store.save());
		if (number == 1) REQUIRE(engine::move_file(copy, seed));
	}
	REQUIRE(SaveSystem::load_game_state());
	CHECK(value() == 1);
	CHECK(engine::file_exists(copy));
	REQUIRE(engine::replace_file(seed, "damaged"));
	REQUIRE(SaveSystem::load_game_state()); // The seed is damaged, so this loads the game's own save.
	CHECK(value() == 2);
	engine::set_developer_build(false);
	REQUIRE(engine::delete_recursively(copy));
	SaveSystem::set_int("A::Value", 3);
	REQUIRE(store.save());
	CHECK_FALSE(engine::file_exists(copy));
}

TEST_CASE("the newest readable save is loaded, and a failed write is repeated")
{
	const EmptyStore store;
	const auto value = [] { return SaveSystem::get_int("A::Value"); };
	for (const int number : {1, 2}) {
		SaveSystem::set_int("A::Value", number);
		REQUIRE(store.save());
		CHECK_FALSE(SaveSystem::save_game_state());
	}
	SaveSystem::clear_all();
	REQUIRE(SaveSystem::load_game_state());
	CHECK(value() == 2);

	SUBCASE("the newest save is damaged")
	{
		REQUIRE(engine::replace_file(store.path, "123456789012"));
		REQUIRE(SaveSystem::load_game_state());
		CHECK(value() == 1);
		CHECK(store.count_damaged() == 1);
		SaveSystem::set_int("A::Value", 3);
		REQUIRE(store.save());
		SaveSystem::clear_all();
		REQUIRE(SaveSystem::load_game_state());
		CHECK(value() == 3);
	}
	SUBCASE("writing stopped after the old save was renamed")
	{
		REQUIRE(engine::move_file(store.path, SaveStateExporter::get_previous_path("QuibSave")));
		REQUIRE(SaveSystem::load_game_state());
		CHECK(value() == 2);
	}
	SUBCASE("both saves are damaged: the player starts anew and can save")
	{
		REQUIRE(engine::replace_file(store.path, "damaged"));
		REQUIRE(engine::replace_file(SaveStateExporter::get_previous_path("QuibSave"), "as well"));
		REQUIRE(SaveSystem::load_game_state());
		CHECK(value() == 0);
		SaveSystem::set_int("A::Value", 3);
		CHECK(store.save());
	}
	SUBCASE("a failed write leaves the save modified, and the next write works")
	{
		SaveSystem::set_int("A::Value", 3);
		engine::set_data_folder(store.path); // a file, where nothing can be made
		CHECK(SaveSystem::save_game_state());
		CHECK_FALSE(SaveSystem::finish_writing());
		CHECK(SaveSystem::IsDataModified());
		engine::set_data_folder(store.folder.path);
		CHECK(store.save());
		CHECK_FALSE(SaveSystem::IsDataModified());
	}
	SUBCASE("unreadable bytes from the cloud change nothing")
	{
		SaveSystem::set_int("A::Value", 3);
		CHECK_FALSE(SaveSystem::load_game_state("", "no save"));
		CHECK(value() == 3);
		const std::string body(SaveSystem::save_game_state().value());
		SaveSystem::clear_all();
		CHECK(SaveSystem::load_game_state("", body));
		CHECK(value() == 3);
	}
	SUBCASE("writing a copy does not count as saving")
	{
		SaveSystem::set_int("A::Value", 3);
		CHECK(SaveSystem::save_copy("QuibShare"));
		engine::DiskQueue::finish();
		CHECK(SaveStateExporter::is_file_on_disk("QuibShare"));
		CHECK(SaveSystem::IsDataModified());
	}
	SUBCASE("a deleted save does not come back")
	{
		SaveSystem::delete_all();
		REQUIRE(SaveSystem::load_game_state());
		CHECK(value() == 0);
	}
}

TEST_CASE("after a kill at any moment, the last save that was written or a newer one is loaded")
{
	const EmptyStore store;
	engine::Random random(3);
	int known[2];
	REQUIRE(pipe(known) == 0);
	for (int round = 0; round < 60; ++round) {
		const pid_t game = fork_child();
		if (game == 0) {
			SaveSystem::load_game_state();
			while (true) {
				SaveSystem::increment_int("A::Count", 1);
				SaveSystem::save_game_state();
				const int32_t count = SaveSystem::get_int("A::Count");
				if (SaveSystem::finish_writing()) (void)!write(known[1], &count, sizeof count);
			}
		}
		int32_t last = 0, count;
		REQUIRE(read(known[0], &last, sizeof last) == sizeof last);
		usleep(useconds_t(random.range(0, 15000)));
		kill(game, SIGKILL);
		waitpid(game, nullptr, 0);
		const int32_t mark = -1;
		(void)!write(known[1], &mark, sizeof mark);
		while (read(known[0], &count, sizeof count) == sizeof count && count != mark) last = count;
		REQUIRE(SaveSystem::load_game_state());
		CHECK(SaveSystem::get_int("A::Count") >= last);
	}
	CHECK(store.count_damaged() == 0);
}
