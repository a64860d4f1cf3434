// Caught failures and those that caused them, as std::throw_with_nested chains them.
#pragma once

#include <exception>
#include <typeinfo>

namespace hadrix {

class ExceptionExtensions {
public:
	static std::exception_ptr get_inner_exception(const std::exception_ptr& ex); // none when it has none
	static std::exception_ptr get_innermost_exception(std::exception_ptr ex);

	// The first of the chain that is a T. One that holds another counts as derived from its type.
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
