#pragma once

#include "framework/sfx_manager.h"
#include "tween/tween_chainer.h"

namespace Kestrane::Fablion {

// Lets only grown-ups through: they type the year in which they were born. Its owner advances it every step, and says
// what is behind it. See data/Prefabs/Interface/ParentalGateway.json
class ParentalGateway : public Component {
public:
	void Authored(Fields& f) override { f("m_texts", m_texts), f("m_onTweenFailed", m_onTweenFailed); }
	virtual void InitParentalGateway(KesEngine& engine, std::function<void()> onConfirmValidAge = {});
	virtual void UpdateParentalGateway(float dt) { m_tweener.Update(dt); }
	void ChangeConfirmValidAgeAction(std::function<void()> action) { m_onConfirmValidAge = std::move(action); }
	void OpenParentalGateway();
	void CloseParentalGateway();
	void Called(const std::string& what, const std::string& with) override; // by its buttons

	void OnInputNumber(int number);
	void RemoveNumber();
	virtual void Cancel();

protected:
	virtual void OnConfirm();
	virtual void Reset();

private:
	void CheckYear();
	void ShowDigits();

	std::vector<Ref<Text>> m_texts; // one for each digit
	std::string m_onTweenFailed = "tw_failed";

	Ref<SfxManager> m_sfxManager;
	CTweenChainer m_tweener;
	std::function<void()> m_onConfirmValidAge;
	std::string m_yearString; // as far as it is typed
	int m_currentYear = 0;
	bool m_isBusy = false; // shows that the year was refused
};

} // namespace Kestrane::Fablion
