#pragma once

#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

class LoadingPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Loading";
    LoadingPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// Covers the screen, and takes the keys as well as the taps.
class LoadingPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* spinner MEMBER spinner)
public:
    void Show(std::function<void()> onComplete = {}) override;
    void Hide(std::function<void()> onComplete = {}) override;

    /// Of the window's keys, while it is shown.
    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void TakeKeyboard() override;
    void GiveKeyboardBack() override;

private:
    QPointer<QQuickItem> spinner;
    Tween spin;
};

class LoadingPopupPresenter : public PresenterBase
{
    Q_OBJECT
public:
    using DataModel = LoadingPopupDataModel;
};
