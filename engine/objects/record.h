// Record: the base class of data objects that are not part of the scene.
#pragma once

#include <string_view>

namespace engine {

class FieldVisitor;

// Records are held by std::shared_ptr, or by value inside authored lists. Classes below it
// write RECORD(Class, Base), and FIELDS(...) where authored data fills them.
class Record {
public:
	virtual ~Record() = default;
	virtual std::string_view class_name() const { return "Record"; }
	virtual bool is_a(std::string_view name) const { return name == "Record"; }
	virtual void visit_fields(FieldVisitor&) {}
};

} // namespace engine
