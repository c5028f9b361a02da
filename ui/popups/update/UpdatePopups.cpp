/*
 * Fills two update popups from their models and passes clicks on to the models' callbacks. The
 * hard one stays open after update or exit, while the soft one hides after either button, even
 * when no callback is set.
 */
#include "ui/popups/update/UpdatePopups.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<HardUpdatePopupPresenter> declaredHardUpdate;
const DeclaredScreen<SoftUpdatePopupPresenter> declaredSoftUpdate;

void UpdatePopupView::SetChangeList(const QStringList& lines)
{
    const QString bullet = QStringLiteral("• ");
    // Join puts its separator only between lines, so the first bullet is added in front: "A" and
    // "B" become "• A" and "• B" on two lines. An empty list needs its own case, or a lone bullet
    // would be left.
    changeListText->SetText(lines.isEmpty() ? QString() : bullet + lines.join('\n' + bullet));
    changeListPanel->SetActive(!lines.isEmpty());
}

void HardUpdatePopupPresenter::OnInitialize()
{
    GetView().currentVersionText->SetText(Model().CurrentVersion);
    GetView().latestVersionText->SetText(Model().LatestVersion);
    GetView().SetMessage(Model().Message);
    GetView().SetChangeList(Model().ChangeList);
}

void HardUpdatePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().updateButton->Clicked.Subscribe([this] {
        if (Model().OnUpdate)
            Model().OnUpdate();
    });
    whileOpen += GetView().exitButton->Clicked.Subscribe([this] {
        if (Model().OnExit)
            Model().OnExit();
    });
}

void SoftUpdatePopupPresenter::OnInitialize()
{
    GetView().SetMessage(Model().Message);
    GetView().SetChangeList(Model().ChangeList);
}

void SoftUpdatePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().updateButton->Clicked.Subscribe([this] {
        if (Model().OnUpdate)
            Model().OnUpdate();
        Hide();
    });
    whileOpen += GetView().laterButton->Clicked.Subscribe([this] {
        if (Model().OnLater)
            Model().OnLater();
        Hide();
    });
}
