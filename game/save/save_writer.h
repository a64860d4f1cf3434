// Writes the game's save on another thread: the disk takes longer than a frame may.
#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>

namespace game {

class SaveWriter {
public:
	struct Save {
		std::string path, previous_path; // what the path holds is kept there
		std::string copy_path;           // for developers; may fail, and is none when empty
		std::string content;
	};

	static SaveWriter& current();
	// The memory of a save that was written. Fresh memory would cost more time than filling it.
	std::string take_buffer();
	void write(Save save); // takes the place of one that still waits
	bool finish();         // waits until all is on the disk; false when the last write failed
	bool take_failure();   // once for each failed write

private:
	void run();
	static bool put_on_disk(const Save& save);

	std::mutex m_mutex;
	std::condition_variable m_finished;
	std::optional<Save> m_next;
	std::string m_buffer;
	bool m_is_running = false, m_is_failed = false, m_is_failure_new = false;
};

} // namespace game
