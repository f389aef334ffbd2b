#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

struct ScheduleData {
	std::string m_id, m_desitnation, m_time;
	void List(Fields& f) { f("m_id", m_id), f("m_desitnation", m_desitnation), f("m_time", m_time); }
};

// One row: when, where to or to whom, and where. The middle is a picture, for those who can't read.
class FblScheduleText : public Component {
	std::string m_pictures = "Sprites/Airport/destination-"; // how their names begin
	Ref<Text> m_timeInfo, m_IDInfo;
	Ref<SpriteRenderer> m_destinationInfo;
	float m_fadeValue = 1;
	RoutineHandle m_fade;

public:
	const ScheduleData* m_data = nullptr; // none for an empty row

	void Authored(Fields& f) override {
		f("m_timeInfo", m_timeInfo), f("m_destinationInfo", m_destinationInfo), f("m_IDInfo", m_IDInfo);
		f("m_pictures", m_pictures);
	}
	bool IsInTransition() const { return m_fade.IsRunning(); }

	void RefreshSchedule() {
		if (m_timeInfo) m_timeInfo->text = m_data ? m_data->m_time : "";
		if (m_IDInfo) m_IDInfo->text = m_data ? m_data->m_id : "";
		if (m_destinationInfo)
			m_destinationInfo->sprite = m_data ? LoadSprite(m_pictures + m_data->m_desitnation) : nullptr;
	}
	void ChangeColor(Color color) { // the picture keeps its own
		for (Text* text : {m_timeInfo.Get(), m_IDInfo.Get()})
			if (text) text->color = {color.r, color.g, color.b, text->color.a};
	}
	void FadeOut(float interval, float delay, std::function<void()> onComplete) {
		Restart(m_fade, FadeProgress(0, interval, delay, std::move(onComplete)));
	}
	void FadeIn(float interval, float delay) { Restart(m_fade, FadeProgress(1, interval, delay, {})); }

private:
	Routine FadeProgress(float to, float interval, float delay, std::function<void()> onComplete) {
		if (delay > 0) co_await Seconds(delay);
		co_await Glide(m_fadeValue, to, interval, [this](float value) { ChangeFade(value); });
		if (onComplete) onComplete();
	}
	void ChangeFade(float value) {
		m_fadeValue = value;
		for (Renderer* info : std::initializer_list<Renderer*>{m_timeInfo, m_destinationInfo, m_IDInfo})
			if (info) info->color.a = value;
	}
};

// Shows a timetable page by page: after a while, or at a tap, the rows change one after the other.
class FblScheduleBoard : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	std::vector<Ref<FblScheduleText>> m_scheduleTexts; // from top to bottom
	std::vector<ScheduleData> m_scheduleData;
	std::vector<Color> m_colorPattern;                   // of the rows in turn; empty: they keep their own
	float m_autoChangeDuration = 10;                     // seconds; 0: only at taps
	float m_changeInterval = 0.5f, m_delayChange = 0.2f; // of a fade, and from row to row
	std::vector<SfxData> m_onTapSfx;
	int m_currentPage = 0, m_maxPage = 1;
	float m_changeCtr = 0;

public:
	void Authored(Fields& f) override {
		f("m_scheduleTexts", m_scheduleTexts), f("m_scheduleData", m_scheduleData), f("m_colorPattern", m_colorPattern);
		f("m_autoChangeDuration", m_autoChangeDuration), f("m_changeInterval", m_changeInterval);
		f("m_delayChange", m_delayChange), f("m_onTapSfx", m_onTapSfx);
	}

	void OnStartGame() override {
		std::erase_if(m_scheduleTexts, [](FblScheduleText* row) { return !row; });
		int rows = int(m_scheduleTexts.size());
		m_maxPage = rows ? (int(m_scheduleData.size()) + rows - 1) / rows : 0;
		m_currentPage = RandomInt(0, m_maxPage);
		m_changeCtr = m_autoChangeDuration;
		SetInfo();
		int color = RandomInt(0, int(m_colorPattern.size()));
		for (FblScheduleText* row : m_scheduleTexts) {
			row->RefreshSchedule();
			GiveColor(*row, color++);
		}
	}

	void OnTap(Collider2D&) override {
		if (IsInTransition()) return;
		PlaySounds(m_onTapSfx);
		NextPage();
	}
	void UpdateComponent(float dt) override {
		if (m_autoChangeDuration <= 0 || IsInTransition()) return;
		m_changeCtr -= dt;
		if (m_changeCtr <= 0) NextPage();
	}

private:
	bool IsInTransition() const { return std::ranges::any_of(m_scheduleTexts, &FblScheduleText::IsInTransition); }

	void NextPage() {
		m_changeCtr = m_autoChangeDuration;
		if (m_maxPage < 1) return; // there is nothing to show
		m_currentPage = (m_currentPage + 1) % m_maxPage;
		SetInfo();
		int color = RandomInt(0, int(m_colorPattern.size()));
		for (size_t i = 0; i < m_scheduleTexts.size(); i++) {
			FblScheduleText& row = *m_scheduleTexts[i];
			row.FadeOut(m_changeInterval, m_delayChange * float(i), [this, &row, color = color + int(i)] {
				row.RefreshSchedule();
				GiveColor(row, color);
				row.FadeIn(m_changeInterval, m_delayChange);
			});
		}
	}

	// The rows go on showing what they did until they are refreshed.
	void SetInfo() {
		size_t next = size_t(m_currentPage) * m_scheduleTexts.size();
		for (FblScheduleText* row : m_scheduleTexts) {
			row->m_data = next < m_scheduleData.size() ? &m_scheduleData[next] : nullptr;
			next++;
		}
	}
	void GiveColor(FblScheduleText& row, int index) const {
		if (!m_colorPattern.empty()) row.ChangeColor(m_colorPattern[size_t(index) % m_colorPattern.size()]);
	}
};

COMPONENT(FblScheduleText)
COMPONENT(FblScheduleBoard)

} // namespace Kestrane::Fablion
