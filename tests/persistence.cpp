#include "engine/files.h"
#include "engine/log.h"
#include "engine/world.h"
#include "framework/cjson.h"
#include "framework/game_persisters.h"
#include "tests/support/disk.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <future>
#include <sys/wait.h>
#include <unistd.h>

namespace PersistenceTest {
using namespace Kestrane;

struct Record {
	std::string name;
	int number = 7;
	std::vector<float> floats{};
	void List(Fields& f) { f("name", name), f("number", number), f("floats", floats); }
};

std::vector<std::string> notes;

class Keeper : public Component, public IPersister<Record> {
public:
	Record record;
	std::string File() const { return Object().name + ".txt"; }
	void Save(IDataSerializer& serializer) override {
		notes.push_back("save " + Object().name);
		serializer.Save(record, File());
		if (record.number < 0)
			CHECK(serializer.Load<Record>(File())->number == record.number); // not written yet, but known
	}
	void Reset(IDataSerializer&) override { record = {}; }
	void Init(IDataSerializer& serializer) override {
		notes.push_back("init " + Object().name);
		if (auto loaded = serializer.Load<Record>(File())) record = *loaded;
	}
	void StartPersister(GamePersisters& host) override {
		notes.push_back("start " + Object().name + " after " + host.GetPersister<Keeper>()->Object().name);
	}
};

struct Folder {
	std::string path = std::filesystem::temp_directory_path() / ("persistence-" + std::to_string(getpid()));
	Folder() { SetDataFolder(path); }
	~Folder() { std::filesystem::remove_all(path); }
};

} // namespace PersistenceTest
using namespace PersistenceTest;

TEST_CASE("records are files; a damaged one is kept aside and counts as missing") {
	Folder folder;
	JsonDataSerializer serializer;
	CHECK(!serializer.Load<Record>("a.txt"));
	CHECK(!serializer.Exists("a.txt"));
	serializer.Delete("a.txt");

	serializer.Save(Record{"two words", 3, {0.5f, 1}}, "inner/a.txt");
	auto loaded = serializer.Load<Record>("inner/a.txt");
	REQUIRE(loaded);
	CHECK(serializer.ToJson(*loaded) == R"({"name":"two words","number":3,"floats":[0.5,1.0]})");

	for (std::string broken : {"", "{\"name\": \"cut", "[]", R"({"number": "many"})"}) {
		WriteFile("b.txt", broken);
		CHECK(!serializer.Load<Record>("b.txt"));
		CHECK(!serializer.Exists("b.txt"));
		CHECK(!serializer.LoadJsonText<Record>(broken));
	}
	CHECK(ListFiles("").size() == 5);
}

TEST_CASE("the host loads all persisters before it starts the first, and saves them together") {
	Folder folder;
	WriteFile("Second.txt", R"({"number":12})");
	notes.clear();
	World world;
	auto& host = CreateObject("Host").Add<GamePersisters>();
	CreateObject("First", &CreateObject("Group", &host.Object())).Add<Keeper>();
	auto& second = CreateObject("Second", &host.Object()).Add<Keeper>();
	host.Object().FindChild("Group")->SetActive(false);

	host.InitSystem();
	CHECK(notes ==
		std::vector<std::string>{"init First", "init Second", "start First after First", "start Second after First"});
	CHECK(second.record.number == 12);

	second.record.number = -1;
	host.SaveAll();
	CHECK(ListFiles("") == std::vector<std::string>{"First.txt", "Second.txt"});
	CHECK(host.Serializer().Load<Record>("Second.txt")->number == -1);
}

TEST_CASE("what the disk doesn't take now counts all the same, and goes with a later save") {
	Folder folder;
	JsonDataSerializer serializer;
	auto save = [&](int a, int b) {
		serializer.SaveTogether([&] {
			serializer.Save(Record{"a", a}, "a");
			serializer.Save(Record{"b", b}, "b");
		});
	};
	auto numbers = [](IDataSerializer& reader) {
		return std::pair(reader.Load<Record>("a")->number, reader.Load<Record>("b")->number);
	};
	auto onDisk = [&] {
		JsonDataSerializer later;
		return numbers(later);
	};
	const std::vector<std::string> tidy{"a", "b"};
	save(1, 1);
	Disk disk;

	int room = 1; // for so many files
	Disk::isFull = [&] { return room-- <= 0; };
	save(2, 2);
	CHECK(numbers(serializer) == std::pair(2, 2));
	CHECK(onDisk() == std::pair(1, 1));
	CHECK(ListFiles("") == tidy); // no half-written files
	room = 9;
	serializer.Save(Record{"a", 3}, "a");
	CHECK(onDisk() == std::pair(3, 2));

	Disk::isHeld = [](auto& file) { return file.ends_with("/b"); };
	save(4, 4); // all is written, but "b" can't be replaced
	CHECK(onDisk() == std::pair(4, 4));
	save(5, 5);
	CHECK(numbers(serializer) == std::pair(5, 5));
	CHECK(onDisk() == std::pair(4, 4));
	Disk::isHeld = [](auto&) { return false; };
	serializer.SaveTogether([] {});
	CHECK(onDisk() == std::pair(5, 5));
	CHECK(ListFiles("") == tidy);
}

TEST_CASE("the game runs on while the disk takes a save; whoever wants a file waits") {
	for (bool isFull : {false, true}) {
		ForgetProblems();
		Folder folder;
		Disk disk;
		std::promise<bool> answer;
		Disk::isFull = [answered = answer.get_future().share()] {
			return answered.wait_for(std::chrono::seconds(10)) == std::future_status::timeout || answered.get();
		};
		JsonDataSerializer serializer;
		serializer.SaveWhilePlaying([&] { serializer.Save(Record{"a", 1}, "a"); });
		CHECK(serializer.Load<Record>("a")->number == 1);
		answer.set_value(isFull);
		CHECK(FileExists("a") == !isFull);
		CHECK(LoggedErrors().empty() == !isFull);
		Disk::Mend();
		serializer.SaveTogether([] {});
		CHECK(FileExists("a"));
	}
}

TEST_CASE("a folder where a file belongs is set aside, and a file where a folder does") {
	Folder folder;
	std::filesystem::create_directories(folder.path + "/a.txt/inner");
	std::filesystem::create_directories(folder.path + "/b.txt.new");
	std::filesystem::create_directories(folder.path + "/pending-save.txt");
	std::ofstream(folder.path + "/SceneData") << "no folder";
	for (std::string file : {"a.txt", "b.txt", "SceneData/c.txt"}) {
		CHECK(!FileExists(file));
		CHECK(WriteFile(file, file));
		CHECK(ReadFile(file) == file);
	}
	CHECK(std::filesystem::exists(folder.path + "/a.txt.damaged1/inner"));
	CHECK(ReadFile("SceneData.damaged1") == "no folder");
}

TEST_CASE("one game at a time has the folder; a second one calls it to the front") {
	Folder folder;
	auto startAnother = [] {
		pid_t other = fork();
		if (other == 0) _exit(TakeDataFolder() ? 0 : 1);
		int result;
		waitpid(other, &result, 0);
		return WEXITSTATUS(result) == 0;
	};
	CHECK(startAnother());
	CHECK(TakeDataFolder());
	CHECK_FALSE(IsCalled());
	CHECK_FALSE(startAnother());
	CHECK(IsCalled());
	CHECK_FALSE(IsCalled());
}

TEST_CASE("the reader of flat objects takes texts as they stand") {
	struct {
		std::string json;
		std::vector<std::pair<std::string, std::string>> texts;
	} cases[] = {
		{"", {}},
		{"{}", {}},
		{R"({"a":"1","b" : "two words"})", {{"a", "1"}, {"b", "two words"}}},
		{"{\n\t\"a\":\n\t\"x\\n\",\n\t\"b\": \"\"\n}", {{"a", "x\\n"}, {"b", ""}}},
		{R"({"a", "b":"c"})", {{"b", "c"}}},
		{R"({"a":"cut)", {{"a", "cut"}}},
		{R"({"a)", {}},
	};
	for (auto& [json, texts] : cases) {
		std::vector<std::pair<std::string, std::string>> read;
		for (auto& [key, text] : CJson::Deserialize(json)) read.emplace_back(key, text);
		CHECK_MESSAGE(read == texts, json);
	}
}
