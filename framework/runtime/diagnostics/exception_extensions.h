// Helpers for exception chains built with std::throw_with_nested.
#pragma once

#include <exception>
#include <typeinfo>

namespace hadrix {

class ExceptionExtensions {
public:
	static std::exception_ptr get_inner_exception(const std::exception_ptr& ex); // null if nothing is nested
	static std::exception_ptr get_innermost_exception(std::exception_ptr ex);

	// Returns the first exception in the chain that is a T, or null. An exception that nests another has a
	// derived type, so it never matches exactly.
	template<class T>
	static std::exception_ptr get_exception_of_type(std::exception_ptr ex, bool exact_match = false)
	{
		for (; ex; ex = get_inner_exception(ex)) {
			try {
				std::rethrow_exception(ex);
			} catch (const T& found) {
				if (!exact_match || typeid(found) == typeid(T)) return ex;
			} catch (...) {}
		}
		return nullptr;
	}
};

} // namespace hadrix
