// A parsed content file: elements and attributes with their line numbers. Each file is read once and cached.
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
		std::string_view name;
		std::string_view value;
		int line;
		bool has_places; // the value contains a parameter such as "{icon}"
	};
	std::string_view name; // empty for stray text between elements
	int line = 0;
	std::vector<Attribute> attributes;
	std::vector<Node> children;

	const Attribute* find(std::string_view attribute) const;
	std::string_view value(std::string_view attribute) const; // empty if the attribute is missing
};

class Document {
public:
	std::string path; // "ui/popup.xml"
	Node root;

	ContentPlace at(int line) const { return {path, line}; }
	const Node* part(std::string_view name) const; // <part name="..."> of a <template>

	// Returns null if the file does not exist. An unreadable file is reported once and has an empty root.
	static const Document* load(const std::string& path);
	// Finds a template by file name in any folder, or by path without the extension.
	static const Document* find_template(std::string_view name);
	// Reads the file on another thread. `done` runs on the main thread in a later frame, even if the file
	// does not exist. Concurrent requests for one path share a single read.
	static void load_async(const std::string& path, std::function<void()> done);
	static std::string template_path(std::string_view name); // empty when there is none
	// Parses text that is not in a file and does not cache it. `path` names it in reports.
	static std::unique_ptr<Document> parse(const std::string& path, std::string text);

private:
	static std::unique_ptr<Document> read(const std::string& path); // from any thread
	static const Document* keep(const std::string& path, std::unique_ptr<Document> document);
	std::string m_text; // the buffer that all names and values point into
	std::string m_failure;
	int m_failure_line = 0;
};

} // namespace engine
