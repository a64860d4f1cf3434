// Writes texts with delimiters, field by field, into a file of the data folder.
#pragma once

#include "engine/core/value.h"

#include <cstdio>
#include <string>

namespace hadrix {

// Fields stand as they are, without quotation marks. Whoever writes after Dispose(), or to a full disk, hears
// of it by an exception.
class CsvWriter {
public:
	static constexpr const char* DEFAULT_FILENAME = "CsvFile.csv";
	static constexpr const char* DEFAULT_DELIMITER = ",";

	explicit CsvWriter(std::string csv_filename = DEFAULT_FILENAME, std::string delimiter = DEFAULT_DELIMITER,
	                   bool append = false);
	CsvWriter(const CsvWriter&) = delete;
	CsvWriter& operator=(const CsvWriter&) = delete;
	~CsvWriter();

	std::string OutputFilepath() const;
	void write_field(const engine::Value& field_value);
	void create_new_row();
	void flush();
	void Dispose(); // ends the last row

private:
	void check_if_disposed() const;
	void write(const std::string& text);

	const std::string m_filename, m_delimiter;
	std::FILE* m_streamwriter = nullptr; // none once disposed
	bool m_is_current_row_empty = true;
};

} // namespace hadrix
