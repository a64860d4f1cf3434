/*
 * Tests the save folder by writing a trial file, and turns the errno value of a failure into a
 * message for the player.
 */
#include "game/save/save_obstacle.h"

#include "engine/content/texts.h"
#include "engine/system/files.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_system.h"

#include <cerrno>

namespace game {

static bool is_disk_full(int cause) { return cause == ENOSPC || cause == EDQUOT || cause == EFBIG; }

static bool has_save()
{
	return engine::file_exists(SaveStateExporter::get_save_file_path(SaveSystem::SAVE_FILE_NAME_DEFAULT)) ||
	       engine::file_exists(SaveStateExporter::get_previous_path(SaveSystem::SAVE_FILE_NAME_DEFAULT));
}

int SaveObstacle::find()
{
	constexpr size_t SIZE = 64 * 1024; // bytes; more than the save of a new player
	const std::string path = SaveStateExporter::get_save_directory() + "/try";
	// errno is read here because the delete below may overwrite it.
	const int cause = engine::replace_file(path, std::string(SIZE, '-')) ? 0 : errno;
	engine::delete_recursively(path);
	// Only a full disk is excused by an existing save; another cause, such as EACCES, is returned
	// even then.
	return is_disk_full(cause) && has_save() ? 0 : cause;
}

std::string SaveObstacle::describe(int cause)
{
	return engine::Texts::format(is_disk_full(cause) ? "ERROR_DISK_FULL" : "ERROR_FOLDER_NOT_WRITABLE",
	                             {SaveStateExporter::get_save_directory()});
}

} // namespace game
