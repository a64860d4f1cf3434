// One content file as it was read: elements and attributes with their lines. Files are read once and kept.
#pragma once

#include "engine/content/mistakes.h"
#include "engine/core/function.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Node {
	struct Attribute {
		std::string_view name, value;
		int line;
		bool has_places; // "{icon}"
	};
	std::string_view name; // empty: stray text
	int line = 0;
	std::vector<Attribute> attributes;
	std::vector<Node> children;

	const Attribute* find(std::string_view attribute) const;
	std::string_view value(std::string_view attribute) const; // empty without it
};

class Document {
public:
	std::string path; // "ui/popup.xml"
	Node root;

	ContentPlace at(int line) const { return {path, line}; }
	const Node* part(std::string_view name) const; // <part name="..."> of a <template>

	// None when there is no such file. One that cannot be read has no root, which is reported once.
	static const Document* load(const std::string& path);
	// By the name of the file, wherever it lies, or by its path without the ending.
	static const Document* find_template(std::string_view name);
	// Reads it on another thread. `done` runs on the main thread in a later frame, also when there is no
	// such file; one request a path serves all who ask for it meanwhile.
	static void load_async(const std::string& path, std::function<void()> done);
	static std::string template_path(std::string_view name); // empty when there is none

private:
	static std::unique_ptr<Document> read(const std::string& path); // from any thread
	static const Document* keep(const std::string& path, std::unique_ptr<Document> document);
	std::string m_text; // what the names and values point into
	std::string m_failure;
	int m_failure_line = 0;
};

} // namespace engine
