/*
 * Shows a popup that counts down five seconds and reports whether the count had ended when it was
 * closed. ShowAsync creates the popup and waits on its Closing task; the presenter's tween drives
 * the seconds and the bar, and a click on the close button settles the task. While shown, the view
 * filters the window's events, so a back key ends in the same click.
 */
#include "ui/adverts/TestAdvert.h"

#include "foundation/screens/UIFactory.h"

#include <QKeyEvent>
#include <QQuickWindow>

#include <cmath>

const DeclaredScreen<TestAdvertPopupPresenter> declared;

void TestAdvertPopupView::Show(std::function<void()> onComplete)
{
    ViewBase::Show(std::move(onComplete));
    if (window())
        window()->installEventFilter(this);
}

void TestAdvertPopupView::Hide(std::function<void()> onComplete)
{
    if (window())
        window()->removeEventFilter(this);
    ViewBase::Hide(std::move(onComplete));
}

void TestAdvertPopupView::SetProgress(double value)
{
    progress = value;
    Q_EMIT progressChanged();
}

bool TestAdvertPopupView::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease &&
        event->type() != QEvent::ShortcutOverride)
        return ViewBase::eventFilter(watched, event);
    const auto* key = static_cast<QKeyEvent*>(event);
    const bool isBack = key->key() == Qt::Key_Back || key->key() == Qt::Key_Escape;
    if (event->type() == QEvent::KeyPress && isBack && !key->isAutoRepeat())
        closeButton->Click();
    // These key events stop here, so nothing behind the advert reacts to them.
    return true;
}

void TestAdvertPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Whether the advert counts as watched is read at the click: before the tween is over this
    // gives false.
    whileOpen += GetView().closeButton->Clicked.Subscribe([this] { end.TryComplete(running.IsComplete()); });
    ShowTime(SECONDS);
    running = Tween::Float(SECONDS, 0, SECONDS, [this](double left) { ShowTime(left); })
                  .SetEase(QEasingCurve::Linear)
                  .SetUnscaled()
                  .SetLink(View());
}

// With 2.5 seconds left the bar stands at 1 - 2.5 / 5 = 0.5 and the text, rounded up, reads 3; 0
// appears only at the very end.
void TestAdvertPopupPresenter::ShowTime(double left)
{
    TestAdvertPopupView& view = GetView();
    view.SetProgress(1 - left / SECONDS);
    view.secondsText->SetText(QString::number(int(std::ceil(left))));
    view.hintText->SetText(left > 0 ? QStringLiteral("تا آخر ببین و جایزه‌ات را بگیر")
                                    : QStringLiteral("جایزه‌ات آماده است؛ تبلیغ را ببند"));
}

Task<bool> TestAdvertScreen::ShowAsync()
{
    const QPointer presenter =
        factory.TryCreate<TestAdvertPopupPresenter>(container, std::make_shared<TestAdvertPopupDataModel>());
    if (!presenter)
        throw std::runtime_error("the advert can't be drawn");
    presenter->Show();
    const bool isWatched = co_await presenter->Closing();
    factory.Destroy(presenter);
    co_return isWatched;
}

void TestAdvertInstaller::InstallBindings(Container& container)
{
    container.Single<TestAdvertScreen, UIFactory>().As<ITestAdvertScreen>();
}
