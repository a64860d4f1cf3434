#include "tests/engine/system/scratch.h"
#include "tests/support/child_process.h"

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <doctest/doctest.h>
#include <fcntl.h>
#include <filesystem>
#include <random>
#include <set>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <thread>

using namespace engine;

// While this is true, rename() and fsync() fail as in a folder that a virtual machine shares with Windows:
// they refuse to rename an open file and to sync a folder. The whole test program uses the versions in this
// file.
static bool s_is_shared_with_windows = false;

static bool is_open(const std::string& path)
{
	std::error_code error;
	for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd"))
		if (std::filesystem::read_symlink(entry, error) == path) return true;
	return false;
}

extern "C" int rename(const char* from, const char* to) noexcept
{
	if (!s_is_shared_with_windows || !is_open(from)) return renameat(AT_FDCWD, from, AT_FDCWD, to);
	errno = ETXTBSY;
	return -1;
}

extern "C" int fsync(int file)
{
	struct stat status;
	if (!s_is_shared_with_windows || fstat(file, &status) != 0 || !S_ISDIR(status.st_mode))
		return int(syscall(SYS_fsync, file));
	errno = EINVAL;
	return -1;
}

static std::string content_of(char letter) { return std::string(100'000 + size_t(letter) * 1'000, letter); }

TEST_CASE("A process killed while it replaces a file leaves the complete old or new content")
{
	const ScratchFolder folder;
	const std::string path = folder.path + "/save";
	REQUIRE(replace_file(path, content_of('a')));
	std::mt19937 random(7);
	std::set<char> seen;
	for (int i = 0; i < 100; ++i) {
		int first_is_written[2];
		REQUIRE(pipe(first_is_written) == 0);
		const pid_t writer = fork_child();
		if (writer == 0)
			for (char letter = char('a' + i % 26);; letter = letter == 'z' ? 'a' : char(letter + 1))
				if (!replace_file(path, content_of(letter)) || write(first_is_written[1], "", 1) != 1)
					_exit(1);
		close(first_is_written[1]);
		char byte;
		REQUIRE(read(first_is_written[0], &byte, 1) == 1);
		std::this_thread::sleep_for(std::chrono::microseconds(random() % 10'000));
		kill(writer, SIGKILL);
		close(first_is_written[0]);
		int status = 0;
		waitpid(writer, &status, 0);
		REQUIRE(WIFSIGNALED(status)); // It was killed, and did not exit because of a failed write.
		const std::string found = read_file(path).value();
		REQUIRE(!found.empty());
		REQUIRE(found == content_of(found[0]));
		seen.insert(found[0]);
	}
	CHECK(seen.size() > 5);
	CHECK(list_folder(folder.path).size() <= 2); // temporary files of killed writers do not accumulate
}

TEST_CASE("Threads that replace the same file never mix their contents")
{
	const ScratchFolder folder;
	const std::string path = folder.path + "/save";
	std::vector<std::jthread> writers;
	for (const char letter : {'a', 'b', 'c', 'd'})
		writers.emplace_back([&path, letter] {
			for (int i = 0; i < 50; ++i)
				if (!replace_file(path, content_of(letter))) std::abort();
		});
	for (int i = 0; i < 200; ++i)
		if (const auto found = read_file(path)) REQUIRE(*found == content_of(found->at(0)));
	writers.clear();
	CHECK(list_folder(folder.path).size() == 1);
}

TEST_CASE("A failed write is reported and leaves the old file")
{
	const ScratchFolder folder;
	const std::string path = folder.path + "/save";
	REQUIRE(replace_file(path, "old"));
	rlimit before;
	getrlimit(RLIMIT_FSIZE, &before);
	const rlimit small = {1000, before.rlim_max}; // as if the disk were full
	std::signal(SIGXFSZ, SIG_IGN);
	setrlimit(RLIMIT_FSIZE, &small);
	const bool is_written = replace_file(path, content_of('a'));
	const int reason = errno;
	setrlimit(RLIMIT_FSIZE, &before);
	CHECK_FALSE(is_written);
	CHECK(reason == EFBIG);
	CHECK(read_file(path) == "old");
	CHECK(list_folder(folder.path).size() == 1);
}

TEST_CASE("A file is replaced in a folder that a virtual machine shares with Windows")
{
	const ScratchFolder folder;
	s_is_shared_with_windows = true;
	const std::string path = folder.path + "/internal/save";
	CHECK(replace_file(path, "old"));
	CHECK(replace_file(path, "new"));
	CHECK(move_file(path, path + ".previous"));
	s_is_shared_with_windows = false;
	CHECK(read_file(path + ".previous") == "new");
	CHECK(list_folder(folder.path + "/internal").size() == 1);
}

TEST_CASE("A file is replaced whatever permissions and owner a copied folder has given to the files in it")
{
	const struct {
		const char* what;
		mode_t permissions;
		bool is_foreign;
	} leftovers[] = {
	    {"write-protected", 0400, false},
	    {"unreadable", 0600, true},
	    {"writable, as on a file system without permissions", 0666, true},
	};
	constexpr uid_t PLAYER = 65534;
	const bool is_root = geteuid() == 0; // Only root can make files of another user, and may write any file.
	for (const auto& leftover : leftovers) {
		if (leftover.is_foreign && !is_root) continue;
		CAPTURE(std::string(leftover.what));
		const ScratchFolder folder;
		const std::string path = folder.path + "/save";
		for (const std::string& file : {path, path + ".new"}) {
			REQUIRE(replace_file(file, "old"));
			REQUIRE(chmod(file.c_str(), leftover.permissions) == 0);
			if (is_root && !leftover.is_foreign) REQUIRE(chown(file.c_str(), PLAYER, PLAYER) == 0);
		}
		if (is_root) REQUIRE(chown(folder.path.c_str(), PLAYER, PLAYER) == 0);
		const pid_t player = fork_child();
		if (player == 0) {
			if (is_root && setuid(PLAYER) != 0) _exit(2);
			_exit(replace_file(path, "new") && replace_file(path, "newest") ? 0 : 1);
		}
		int status = 0;
		waitpid(player, &status, 0);
		CHECK(status == 0);
		CHECK(read_file(path) == "newest");
		CHECK(list_folder(folder.path).size() == 1);
	}
}

TEST_CASE("New files are private, missing folders are created, and deleting does not follow links")
{
	const ScratchFolder folder;
	const std::string inner = folder.path + "/data/a/b", kept = folder.path + "/kept";
	REQUIRE(replace_file(kept + "/file", "kept"));
	REQUIRE(append_to_file(inner + "/log", "one "));
	REQUIRE(append_to_file(inner + "/log", "two"));
	CHECK(read_file(inner + "/log") == "one two");
	CHECK(file_size(inner + "/log") == 7);

	struct stat status;
	stat((kept + "/file").c_str(), &status);
	CHECK((status.st_mode & 0777) == 0600);
	chmod((kept + "/file").c_str(), 0640);
	REQUIRE(replace_file(kept + "/file", "kept"));
	stat((kept + "/file").c_str(), &status);
	CHECK((status.st_mode & 0777) == 0640);

	symlink(kept.c_str(), (inner + "/link").c_str());
	symlink((folder.path + "/data").c_str(), (folder.path + "/way").c_str());
	chmod(inner.c_str(), 0500);
	CHECK(delete_recursively(folder.path + "/way/")); // deletes only the link
	CHECK(file_exists(inner + "/log"));
	CHECK(delete_recursively(folder.path + "/data"));
	CHECK_FALSE(file_exists(folder.path + "/data"));
	CHECK(read_file(kept + "/file") == "kept");
	CHECK(delete_recursively(folder.path + "/data")); // a missing folder counts as deleted

	CHECK_FALSE(create_folders(kept + "/file/inside"));
	CHECK_FALSE(read_file(kept).has_value());
	CHECK(free_space(folder.path) > 0);
	CHECK(total_space(folder.path) >= free_space(folder.path));
	CHECK(free_space(folder.path + "/data") == -1);
}
