#include "engine/render/sprite_cache.h"

#include "engine/render/fonts.h"
#include "engine/render/look.h"
#include "engine/render/pictures.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

struct SpriteCache::Workers {
	struct Job {
		Key key;
		Sprite sprite;
	};

	Workers()
	{
		try {
			for (int i = 0; i < NUM_THREADS; i++) threads[i] = std::thread([this, i] { work(fonts[i]); });
		} catch (...) {
			stop(); // A running thread must not be destroyed.
			throw;
		}
	}

	~Workers() { stop(); }

	void stop()
	{
		{
			const std::lock_guard lock(mutex);
			is_stopping = true;
		}
		has_jobs.notify_all();
		for (std::thread& thread : threads)
			if (thread.joinable()) thread.join();
	}

	void work(Fonts& own_fonts)
	{
		std::unique_lock lock(mutex);
		for (;;) {
			has_jobs.wait(lock, [this] { return is_stopping || !visible.empty() || !ahead.empty(); });
			if (is_stopping) return;
			std::deque<Job>& queue = visible.empty() ? ahead : visible;
			const Job job = std::move(queue.front());
			queue.pop_front();

			lock.unlock();
			Pixels picture = make_sprite(job.sprite, job.key.size, own_fonts);
			lock.lock();
			finished.emplace_back(job.key, std::move(picture));
		}
	}

	static constexpr int NUM_THREADS = 2; // so that one large picture does not hold up the small ones
	Fonts fonts[NUM_THREADS];             // a font must not be used by two threads
	std::thread threads[NUM_THREADS];

	std::mutex mutex; // guards the members below
	std::condition_variable has_jobs;
	std::deque<Job> visible;
	std::deque<Job> ahead;
	std::vector<std::pair<Key, Pixels>> finished;
	bool is_stopping = false;
};

static size_t bytes_of(const Pixels& picture) { return picture.colors.size() * sizeof(uint32_t); }

SpriteCache::SpriteCache(size_t budget) : m_workers(std::make_unique<Workers>()), m_budget(budget) {}
SpriteCache::~SpriteCache() = default;

const Pixels* SpriteCache::find(const Image& image, int size)
{
	const auto entry = m_entries.find({image.number, size});
	if (entry == m_entries.end()) return nullptr;
	entry->second.last_use = ++m_use_counter;
	return &entry->second.picture;
}

// Prefers the next larger size: shrinking a picture looks better than stretching it.
int SpriteCache::nearest_size(const Image& image, int size) const
{
	auto entry = m_entries.lower_bound({image.number, size});
	if (entry != m_entries.end() && entry->first.image_number == image.number) return entry->first.size;
	if (entry == m_entries.begin()) return 0;
	--entry;
	return entry->first.image_number == image.number ? entry->first.size : 0;
}

void SpriteCache::request(const Image& image, int size, Priority priority)
{
	if (find(image, size)) return; // Counts as a use, so the picture is still there when it is drawn.
	const Key key{image.number, size};
	const auto [state, is_new] = m_under_way.try_emplace(key, priority);
	const bool is_promoted = priority == Priority::Visible && state->second == Priority::Ahead;
	if (!is_new && !is_promoted) return;
	state->second = priority;

	const std::lock_guard lock(m_workers->mutex);
	const auto is_this_job = [&](const Workers::Job& job) { return job.key == key; };
	if (is_promoted && std::erase_if(m_workers->ahead, is_this_job) == 0) return; // A thread has it already.
	(priority == Priority::Visible ? m_workers->visible : m_workers->ahead).push_back({key, image.sprite});
	m_workers->has_jobs.notify_one();
}

bool SpriteCache::collect()
{
	if (!is_busy()) return false;
	std::vector<std::pair<Key, Pixels>> finished;
	{
		const std::lock_guard lock(m_workers->mutex);
		finished.swap(m_workers->finished);
	}
	for (auto& [key, picture] : finished) {
		m_under_way.erase(key);
		m_bytes += bytes_of(picture);
		m_entries.emplace(key, Entry{std::move(picture), ++m_use_counter});
	}
	trim();
	return !finished.empty();
}

bool SpriteCache::is_busy() const { return !m_under_way.empty(); }

void SpriteCache::trim()
{
	while (m_bytes > m_budget && m_entries.size() > 1) {
		const auto oldest =
		    std::ranges::min_element(m_entries, {}, [](const auto& entry) { return entry.second.last_use; });
		m_bytes -= bytes_of(oldest->second.picture);
		m_entries.erase(oldest);
	}
}

} // namespace engine
