#include "engine/system/files.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <dirent.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {

// Closes the descriptor on destruction, preserving errno for the caller.
class Descriptor {
public:
	explicit Descriptor(int number) : m_number(number) {}
	~Descriptor() { close(); }
	Descriptor(const Descriptor&) = delete;
	Descriptor& operator=(const Descriptor&) = delete;

	int number() const { return m_number; }
	explicit operator bool() const { return m_number >= 0; }
	int release() { return std::exchange(m_number, -1); }
	void close()
	{
		if (m_number < 0) return;
		const int reason = errno;
		::close(release());
		errno = reason;
	}

private:
	int m_number;
};

bool write_all(int file, std::string_view content)
{
	while (!content.empty()) {
		const ssize_t written = write(file, content.data(), content.size());
		if (written < 0 && errno == EINTR) continue;
		if (written < 0) return false;
		content.remove_prefix(size_t(written));
	}
	return true;
}

std::string folder_of(const std::string& path)
{
	const size_t slash = path.rfind('/');
	if (slash == std::string::npos) return ".";
	return path.substr(0, std::max<size_t>(slash, 1));
}

// A rename outlasts a power cut only once its folder is on the disk. Some file systems, such as the shared
// folders of virtual machines, cannot be asked for that and report EINVAL.
bool sync_folder_of(const std::string& path)
{
	const Descriptor folder(open(folder_of(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
	return folder && (fsync(folder.number()) == 0 || errno == EINVAL);
}

// A folder that is missing, or was deleted while the program runs, is made.
int open_for_writing(const std::string& path, int flags)
{
	flags |= O_WRONLY | O_CREAT | O_CLOEXEC;
	const int file = open(path.c_str(), flags, 0600);
	if (file >= 0 || errno != ENOENT || !create_folders(folder_of(path))) return file;
	return open(path.c_str(), flags, 0600);
}

// Opens and locks the temporary file next to the target. Its name is fixed, so a file left by a killed writer
// is reused. A writer that waited for the lock finds the file renamed and creates a new one.
int open_beside(const std::string& path)
{
	// A copied or restored folder can hold a temporary file that the player may not write.
	if (access(path.c_str(), W_OK) != 0 && errno == EACCES) unlink(path.c_str());
	while (true) {
		Descriptor file(open_for_writing(path, O_NOFOLLOW));
		if (!file) return -1;
		while (flock(file.number(), LOCK_EX) != 0 && errno == EINTR) {}
		struct stat opened, present;
		if (fstat(file.number(), &opened) != 0) return -1;
		if (lstat(path.c_str(), &present) == 0 && present.st_ino == opened.st_ino) return file.release();
	}
}

bool fill(int file, const std::string& path, std::string_view content)
{
	struct stat old;
	// Stays writable for its owner, even if the old file was restored write-protected: another writer deletes
	// a temporary file that it cannot open.
	const mode_t permissions = (stat(path.c_str(), &old) == 0 ? old.st_mode & 0777 : 0) | 0600;
	fchmod(file, permissions); // Fails on file systems without permissions, such as those of Windows.
	return ftruncate(file, 0) == 0 && write_all(file, content) && fsync(file) == 0;
}

// Renames a written file while it is still open and locked, so that no other writer reuses it as a leftover.
// A virtual machine cannot rename an open file in a folder that it shares with Windows; there the file is
// closed first.
bool rename_written(Descriptor& file, const std::string& from, const std::string& to)
{
	if (rename(from.c_str(), to.c_str()) == 0) return true;
	if (errno != ETXTBSY) return false;
	file.close();
	return rename(from.c_str(), to.c_str()) == 0;
}

// Removes an entry relative to an open folder, so that a symbolic link swapped into the path cannot redirect
// it.
bool delete_entry(int parent, const char* name)
{
	if (unlinkat(parent, name, 0) == 0 || errno == ENOENT) return true;
	if (errno != EISDIR) return false;
	Descriptor folder(openat(parent, name, O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
	if (!folder) return false;
	DIR* entries = fdopendir(folder.number());
	if (!entries) return false;
	const int number = folder.release(); // the listing closes it
	fchmod(number, 0700);                // what is in a write-protected folder goes too
	bool is_empty = true;
	while (const dirent* entry = readdir(entries)) {
		const std::string_view inner = entry->d_name;
		if (inner != "." && inner != "..") is_empty &= delete_entry(number, entry->d_name);
	}
	closedir(entries);
	return is_empty && unlinkat(parent, name, AT_REMOVEDIR) == 0;
}

std::string default_data_folder()
{
	const auto variable = [](const char* name) {
		const char* value = std::getenv(name);
		return std::string(value ? value : "");
	};
	if (const std::string own = variable("TALLOWICK_DATA"); !own.empty()) return own;
	const std::string data_home = variable("XDG_DATA_HOME");
	if (data_home.starts_with('/')) return data_home + "/tallowick"; // a relative one is to be ignored
	return variable("HOME") + "/.local/share/tallowick";
}

std::string& chosen_data_folder()
{
	static std::string& folder = *new std::string(default_data_folder());
	return folder;
}

} // namespace

const std::string& data_folder() { return chosen_data_folder(); }
void set_data_folder(std::string path) { chosen_data_folder() = std::move(path); }

bool lock_data_folder()
{
	create_folders(data_folder());
	Descriptor folder(open(data_folder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
	if (!folder) return true;
	if (flock(folder.number(), LOCK_EX | LOCK_NB) != 0) return errno != EWOULDBLOCK;
	folder.release(); // the lock lasts as long as it is open
	return true;
}

bool replace_file(const std::string& path, std::string_view content)
{
	const std::string beside = path + ".new";
	Descriptor file(open_beside(beside));
	if (!file) return false;
	if (fill(file.number(), path, content) && rename_written(file, beside, path)) return sync_folder_of(path);
	const int reason = errno;
	unlink(beside.c_str());
	errno = reason;
	return false;
}

bool append_to_file(const std::string& path, std::string_view content)
{
	const Descriptor file(open_for_writing(path, O_APPEND));
	return file && write_all(file.number(), content);
}

std::optional<std::string> read_file(const std::string& path)
{
	const Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
	struct stat status;
	if (!file || fstat(file.number(), &status) != 0) return {};
	std::string content(size_t(status.st_size) + 1, '\0'); // one more, to see the end without another round
	size_t length = 0;
	while (true) {
		if (length == content.size()) content.resize(length * 2);
		const ssize_t count = read(file.number(), content.data() + length, content.size() - length);
		if (count < 0 && errno == EINTR) continue;
		if (count < 0) return {};
		if (count == 0) break;
		length += size_t(count);
	}
	content.resize(length);
	return content;
}

bool file_exists(const std::string& path)
{
	struct stat status;
	return stat(path.c_str(), &status) == 0;
}

bool move_file(const std::string& from, const std::string& to)
{
	return rename(from.c_str(), to.c_str()) == 0 && sync_folder_of(to);
}

bool delete_recursively(const std::string& path)
{
	const size_t end = path.find_last_not_of('/');
	if (end == std::string::npos) return false; // refuse an empty path and the root
	return delete_entry(AT_FDCWD, path.substr(0, end + 1).c_str());
}

bool create_folders(const std::string& path)
{
	struct stat status;
	if (stat(path.c_str(), &status) == 0) {
		errno = EEXIST;
		return S_ISDIR(status.st_mode);
	}
	const std::string above = folder_of(path);
	if (above != path && !create_folders(above)) return false;
	return (mkdir(path.c_str(), 0700) == 0 && sync_folder_of(path)) || errno == EEXIST;
}

std::vector<FolderEntry> list_folder(const std::string& path)
{
	std::vector<FolderEntry> list;
	DIR* entries = opendir(path.c_str());
	if (!entries) return list;
	while (const dirent* entry = readdir(entries)) {
		const std::string_view name = entry->d_name;
		struct stat status;
		if (name == "." || name == ".." || fstatat(dirfd(entries), entry->d_name, &status, 0) != 0) continue;
		const bool is_folder = S_ISDIR(status.st_mode);
		list.push_back({std::string(name), is_folder, is_folder ? 0 : int64_t(status.st_size)});
	}
	closedir(entries);
	std::sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a.name < b.name; });
	return list;
}

int64_t file_size(const std::string& path)
{
	struct stat status;
	return stat(path.c_str(), &status) == 0 ? int64_t(status.st_size) : -1;
}

int64_t free_space(const std::string& path)
{
	struct statvfs volume;
	return statvfs(path.c_str(), &volume) == 0 ? int64_t(volume.f_bavail) * int64_t(volume.f_frsize) : -1;
}

int64_t total_space(const std::string& path)
{
	struct statvfs volume;
	return statvfs(path.c_str(), &volume) == 0 ? int64_t(volume.f_blocks) * int64_t(volume.f_frsize) : -1;
}

} // namespace engine
