#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

#include <optional>

/// Whoever opened the popup changes these two while it is open; it reads them every frame.
class MaintenancePopupDataModel : public DataModelBase
{
public:
    MaintenancePopupDataModel() : DataModelBase(QStringLiteral("Popup/Maintenance")) {}
    QString Message;
    /// In milliseconds since 1970, UTC.
    std::optional<qint64> EndsAt;
};

class MaintenancePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, messageText)
    ELEMENT(TextElement, countdownText)
    ELEMENT(VisualElement, countdownContainer)
public:
    /// Without a text the countdown goes.
    void SetCountdown(const QString& text);
};

class MaintenancePopupPresenter : public Presenter<MaintenancePopupView, MaintenancePopupDataModel>
{
protected:
    void OnInitialize() override { Refresh(); }
    void OnOpen() override;

private:
    void Refresh();
};
