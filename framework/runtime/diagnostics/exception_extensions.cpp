/*
 * Walks chains of nested exceptions by rethrowing each one and catching it as
 * std::nested_exception, since an exception_ptr cannot be inspected directly.
 */
#include "framework/runtime/diagnostics/exception_extensions.h"

namespace hadrix {

std::exception_ptr ExceptionExtensions::get_inner_exception(const std::exception_ptr& ex)
{
	if (!ex) return nullptr;
	try {
		std::rethrow_exception(ex);
	} catch (const std::nested_exception& outer) {
		return outer.nested_ptr();
	} catch (...) {
		return nullptr;
	}
}

std::exception_ptr ExceptionExtensions::get_innermost_exception(std::exception_ptr ex)
{
	while (const std::exception_ptr inner = get_inner_exception(ex)) ex = inner;
	return ex;
}

} // namespace hadrix
