#include "engine/system/disk_queue.h"
#include "engine/system/preferences.h"
#include "engine/system/protected_store.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/no_threads.h"

#include <atomic>
#include <chrono>
#include <doctest/doctest.h>
#include <memory>
#include <sys/stat.h>
#include <thread>

using namespace engine;

static const std::string ODD_TEXT("tab\t line\n back\\slash \\t \0 Größe 猫", 37);

TEST_CASE("Preferences keep their values and types after a restart")
{
	const ScratchFolder folder;
	CHECK(in_new_process(folder.path, [] {
		Preferences::set_int("count", -2147483647 - 1);
		Preferences::set_float("share", 0.1f);
		Preferences::set_string(ODD_TEXT, ODD_TEXT);
		Preferences::set_string("gone", "x");
		Preferences::remove("gone");
		return Preferences::flush();
	}));
	CHECK(in_new_process(folder.path, [] {
		const std::vector<Preference> all = Preferences::list();
		return all.size() == 3 && all[0].key == "count" && all[1].kind == Preference::Kind::Float &&
		       Preferences::get_int("count") == -2147483647 - 1 && Preferences::get_float("share") == 0.1f &&
		       Preferences::get_string(ODD_TEXT) == ODD_TEXT && Preferences::get_int("share", 5) == 5 &&
		       !Preferences::has("gone");
	}));
	CHECK(in_new_process(folder.path, [] {
		Preferences::clear();
		return Preferences::flush();
	}));
	CHECK(in_new_process(folder.path, [] { return Preferences::list().empty(); }));
}

TEST_CASE("Damaged preferences are set aside, and a failed flush is tried again")
{
	const ScratchFolder folder;
	const std::string path = folder.path + "/preferences";
	for (const char* damage :
	     {"int\tcount\t5\nint\tcou", "int\tcount\tfive\n", "\x01\x02\n", "colour\ta\tb\n"}) {
		CAPTURE(damage);
		REQUIRE(replace_file(path, damage));
		CHECK(in_new_process(folder.path, [] {
			if (!Preferences::list().empty()) return false;
			Preferences::set_int("count", 6);
			return Preferences::flush();
		}));
		CHECK(read_file(path + ".damaged") == damage);
		CHECK(in_new_process(folder.path, [] { return Preferences::get_int("count") == 6; }));
	}
	CHECK(in_new_process(folder.path, [&] {
		Preferences::set_int("count", 7);
		set_data_folder(path); // a file, so nothing can be created inside it
		if (Preferences::flush()) return false;
		set_data_folder(folder.path);
		return Preferences::flush();
	}));
	CHECK(in_new_process(folder.path, [] { return Preferences::get_int("count") == 7; }));
}

TEST_CASE("A background flush never replaces newer preferences, and a failed one is tried again")
{
	const ScratchFolder folder;
	CHECK(in_new_process(folder.path, [&] {
		DiskQueue::add([] { std::this_thread::sleep_for(std::chrono::milliseconds(100)); });
		Preferences::set_int("count", 1);
		Preferences::flush_in_background();
		Preferences::set_int("count", 2);
		const bool is_written = Preferences::flush();
		DiskQueue::finish();
		return is_written;
	}));
	CHECK(in_new_process(folder.path, [&] {
		if (Preferences::get_int("count") != 2) return false;
		Preferences::set_int("count", 3);
		set_data_folder(folder.path + "/preferences"); // a file, so nothing can be created inside it
		Preferences::flush_in_background();
		set_data_folder(folder.path);
		return Preferences::flush();
	}));
	CHECK(in_new_process(folder.path, [] { return Preferences::get_int("count") == 3; }));
}

TEST_CASE("A background job may throw anything, and the destructors of its data may use the queue")
{
	const ScratchFolder folder;
	CHECK(in_new_process(folder.path, [] {
		static std::atomic<bool> s_has_run_next = false;
		struct Data {
			~Data()
			{
				DiskQueue::add([] { s_has_run_next = true; });
			}
		};
		DiskQueue::add([data = std::make_shared<Data>()] { throw 1; });
		DiskQueue::finish();
		return s_has_run_next.load();
	}));
}

TEST_CASE("Where no thread can be started, a background job runs before add() returns")
{
	const ScratchFolder folder;
	CHECK(in_new_process(folder.path, [&] {
		const NoThreads no_threads;
		Preferences::set_int("count", 1);
		Preferences::flush_in_background();
		return file_exists(folder.path + "/preferences");
	}));
}

TEST_CASE("Secrets are kept after a restart, and their files do not show them")
{
	const ScratchFolder folder;
	const std::string path = folder.path + "/protected";
	CHECK(in_new_process(folder.path, [] {
		return ProtectedStore::set("token", "abracadabra") && ProtectedStore::set("empty", "") &&
		       ProtectedStore::set("gone", "x") && ProtectedStore::remove("gone");
	}));
	const std::string content = read_file(path).value();
	CHECK(content.find("abracadabra") == std::string::npos);
	CHECK(content.find("token") == std::string::npos);
	for (const std::string& file : {path, path + ".key"}) {
		struct stat status;
		REQUIRE(stat(file.c_str(), &status) == 0);
		CHECK((status.st_mode & 0777) == 0600);
	}
	CHECK(in_new_process(folder.path, [] {
		return ProtectedStore::get("token") == "abracadabra" && ProtectedStore::get("empty") == "" &&
		       !ProtectedStore::get("gone");
	}));

	std::string changed = content;
	changed[20] ^= 1;
	REQUIRE(replace_file(path, changed));
	CHECK(in_new_process(
	    folder.path, [] { return !ProtectedStore::get("token") && ProtectedStore::set("token", "new"); }));
	CHECK(read_file(path + ".damaged") == changed);
	CHECK(in_new_process(folder.path, [] { return ProtectedStore::get("token") == "new"; }));
}

TEST_CASE("Setting a secret fails while it cannot be written, even if its value is unchanged")
{
	const ScratchFolder folder;
	REQUIRE(replace_file(folder.path + "/file", ""));
	CHECK(in_new_process(folder.path + "/file", [&] {
		if (ProtectedStore::set("token", "a") || ProtectedStore::set("token", "a")) return false;
		if (ProtectedStore::get("token") != "a") return false;
		set_data_folder(folder.path);
		return ProtectedStore::set("token", "a");
	}));
	CHECK(in_new_process(folder.path, [] { return ProtectedStore::get("token") == "a"; }));
}
