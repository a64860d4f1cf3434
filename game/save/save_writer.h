// Writes the save on a background thread, because disk writes can take longer than a frame.
#pragma once

#include "engine/core/function.h"

#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace game {

class SaveWriter {
public:
	struct Save {
		std::string path;
		std::string previous_path; // the old file at `path` is kept here
		std::string copy_path;     // optional copy for developers; failures are ignored
		std::string content;
	};

	static SaveWriter& current();
	// Returns the buffer of the last written save for reuse; allocating a new one costs more than filling it.
	std::string take_buffer();
	// Replaces a save that is still queued. In lockstep the save is on the disk when the call returns.
	void write(Save save);
	bool finish();       // waits until all is on the disk; false when the last write failed
	bool take_failure(); // returns true once per failed write
	int failure();       // the cause, a value of errno, if the last write failed; else 0
	// Copies the save that the next write replaces to a file beside it, whose name ends with the date and the
	// reason. Until that has worked, every write fails.
	void keep_old(std::string_view reason);
	// Runs the callback on the main thread once a save that is made after this call is on the disk.
	void call_when_next_is_written(std::function<void()> callback);

private:
	void write_next();
	static int put_on_disk(const Save& save, const std::string& kept_ending);

	std::mutex m_mutex;
	std::optional<Save> m_next;
	std::string m_buffer;
	std::vector<std::function<void()>> m_callbacks; // oldest first
	size_t m_callbacks_covered = 0;                 // how many of them came before the latest write()
	int m_failure = 0;                              // as failure() returns it
	std::string m_kept_ending; // ends the name of the old save's copy; empty when no copy is wanted
	bool m_is_failure_new = false;
};

} // namespace game
