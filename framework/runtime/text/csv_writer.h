// Writes a delimited text file in the data folder, field by field.
#pragma once

#include "engine/values/value.h"

#include <cstdio>
#include <string>

namespace hadrix {

// Fields are not quoted or escaped. Writing after Dispose() or to a full disk throws.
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

	const std::string m_filename;
	const std::string m_delimiter;
	std::FILE* m_streamwriter = nullptr; // null after Dispose()
	bool m_is_current_row_empty = true;
};

} // namespace hadrix
