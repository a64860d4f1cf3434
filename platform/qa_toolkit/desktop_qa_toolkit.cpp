#include "platform/qa_toolkit/qa_toolkit_bridge.h"
#include "platform/recorder.h"

#include <cstdlib>

namespace platform {

namespace {

// The toolkit is available if $TALLOWICK_QA names its folder.
class DesktopQAToolkit final : public QAToolkitBridge {
public:
	bool is_available() override
	{
		record("QAToolkitBridge", "is_available");
		return !m_folder.empty();
	}
	std::string get_path() override
	{
		record("QAToolkitBridge", "get_path");
		return m_folder;
	}

private:
	static std::string setting()
	{
		const char* const folder = std::getenv("TALLOWICK_QA");
		return folder ? folder : "";
	}
	const std::string m_folder = setting();
};

} // namespace

std::unique_ptr<QAToolkitBridge> QAToolkitBridge::make_desktop()
{
	return std::make_unique<DesktopQAToolkit>();
}

} // namespace platform
