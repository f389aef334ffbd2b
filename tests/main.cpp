#define DOCTEST_CONFIG_IMPLEMENT
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/draw.h"
#include "engine/files.h"
#include "engine/resources.h"
#include <doctest/doctest.h>

namespace {

// A filter that finds nothing must not pass for a test that passed.
struct CountCases : doctest::IReporter {
	static inline unsigned s_cases = 0;

	explicit CountCases(const doctest::ContextOptions&) {}
	void test_run_end(const doctest::TestRunStats& stats) override { s_cases = stats.numTestCasesPassingFilters; }

	void report_query(const doctest::QueryData&) override {}
	void test_run_start() override {}
	void test_case_start(const doctest::TestCaseData&) override { // as if no other had run before
		ForgetTemplates();
		ForgetAddedTexts();
		SetScreenSize({1280, 720});
	}
	void test_case_reenter(const doctest::TestCaseData&) override {}
	void test_case_end(const doctest::CurrentTestCaseStats&) override {}
	void test_case_exception(const doctest::TestCaseException&) override {}
	void subcase_start(const doctest::SubcaseSignature&) override {}
	void subcase_end() override {}
	void log_assert(const doctest::AssertData&) override {}
	void log_message(const doctest::MessageData&) override {}
	void test_case_skipped(const doctest::TestCaseData&) override {}
};

} // namespace

REGISTER_LISTENER("count", 1, CountCases);

int main(int count, char** arguments) {
	// No screen, no sound card, and one drawing thread each, as the tests run side by side.
	setenv("SDL_VIDEODRIVER", "offscreen", 0);
	setenv("SDL_AUDIODRIVER", "dummy", 0);
	setenv("LP_NUM_THREADS", "1", 0);

	// Nor the saves of whoever runs them.
	std::string saves = (std::filesystem::temp_directory_path() / "tests-XXXXXX").string();
	if (!mkdtemp(saves.data())) return 1;
	SetDataFolder(saves);

	doctest::Context context(count, arguments);
	int result = context.run();
	std::filesystem::remove_all(saves);
	if (context.shouldExit()) return result;
	if (CountCases::s_cases) return result;
	std::fputs("No test case matches.\n", stderr);
	return 1;
}
