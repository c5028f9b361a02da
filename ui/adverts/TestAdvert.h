#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/screens/UIFactory.h"
#include "services/ads/LocalAdNetworks.h"

class TestAdvertPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/TestAdvert";
    TestAdvertPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// Covers everything, and takes the keys as well as the taps: back closes it.
class TestAdvertPopupView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, secondsText)
    ELEMENT(TextElement, hintText)
    ELEMENT(ButtonElement, closeButton)
    Q_PROPERTY(double progress MEMBER progress NOTIFY progressChanged)
public:
    void Show(std::function<void()> onComplete = {}) override;
    void Hide(std::function<void()> onComplete = {}) override;
    void SetProgress(double value);
    /// Of the window's keys, while it is shown.
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void progressChanged();

private:
    double progress = 0;
};

class TestAdvertPopupPresenter : public Presenter<TestAdvertPopupView, TestAdvertPopupDataModel>
{
public:
    static constexpr int SECONDS = 5;

    /// True when it had run to its end as the player closed it.
    Task<bool> Closing() const { return end.Task(); }

protected:
    void OnOpen() override;

private:
    void ShowTime(double left);

    CompletionSource<bool> end;
    Tween running;
};

/// Where the local networks show their adverts.
class TestAdvertScreen : public ITestAdvertScreen
{
public:
    explicit TestAdvertScreen(UIFactory& factory) : factory(factory) {}
    ~TestAdvertScreen() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    Task<bool> ShowAsync() override;
    void SetContainer(QQuickItem* value) { container = value; }

private:
    UIFactory& factory;
    QPointer<QQuickItem> container;
    CancellationSource life;
};

struct TestAdvertInstaller
{
    static void InstallBindings(Container& container);
};
