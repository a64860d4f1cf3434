// Makes every attempt of the process to start a thread fail, as on a machine that has no room for another
// one.
#pragma once

#include <cstddef>
#include <pthread.h>

// Threads can be started again once this object is gone.
class NoThreads {
public:
	NoThreads()
	{
		pthread_getattr_default_np(&m_usual);
		pthread_attr_t attributes; // A stack as large as the address space leaves no room for a thread.
		pthread_attr_init(&attributes);
		pthread_attr_setstacksize(&attributes, size_t(1) << 47);
		pthread_setattr_default_np(&attributes);
		pthread_attr_destroy(&attributes);
	}
	~NoThreads()
	{
		pthread_setattr_default_np(&m_usual);
		pthread_attr_destroy(&m_usual);
	}
	NoThreads(const NoThreads&) = delete;
	NoThreads& operator=(const NoThreads&) = delete;

private:
	pthread_attr_t m_usual;
};
