/*
 * Holds the view and presenter of the toast, with its looks supplied from QML as a list of styles.
 * The presenter hands type and text to the view's Apply, which picks the style and returns its
 * usual duration; the presenter then runs the timer on that or on the caller's own duration.
 */
#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

#include <QQmlListProperty>

#include <optional>

class ToastPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Toast";
    ToastPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// How one kind of toast looks, and how long it stays.
class ToastTypeStyle : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int type MEMBER type)
    Q_PROPERTY(QColor color MEMBER color)
    Q_PROPERTY(QString icon MEMBER icon)
    Q_PROPERTY(QColor light MEMBER light)
    Q_PROPERTY(double defaultDuration MEMBER defaultDuration)
public:
    // Compared with the number of a ToastType, so a style for Warning must say 2.
    int type = 0;
    QColor color = Qt::white;
    QString icon;
    QColor light = Qt::white; // behind the icon
    // In seconds; counts when the caller names no duration.
    double defaultDuration = 2;
};

class ToastPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, messageText)
    Q_PROPERTY(QQmlListProperty<ToastTypeStyle> styles READ Styles)
    Q_PROPERTY(QString icon MEMBER icon NOTIFY applied)
    Q_PROPERTY(QColor light MEMBER light NOTIFY applied)
    Q_PROPERTY(bool isOverPopup MEMBER isOverPopup NOTIFY applied)
public:
    /// The kind's usual length in seconds.
    double Apply(ToastType type, const QString& message, bool overPopup);

Q_SIGNALS:
    // Emitted after icon, light and isOverPopup are all set, so QML sees one whole change.
    void applied();

protected:
    bool IsModal() const override { return false; }

private:
    QQmlListProperty<ToastTypeStyle> Styles() { return {this, &styles}; }
    // Filled by QML through Styles(). If two styles have the same type, the first is taken.
    QList<ToastTypeStyle*> styles;
    QString icon;
    QColor light = Qt::white;
    bool isOverPopup = false;
};

class ToastPopupPresenter : public PresenterBase
{
    Q_OBJECT
public:
    using DataModel = ToastPopupDataModel;

    // Cancels the wait in DismissAsync, which would otherwise go on to call Hide on a presenter
    // that is gone.
    ~ToastPopupPresenter() override { StopTimer(); }
    void ShowToast(const QString& message, ToastType type, std::optional<double> duration, bool overPopup);

protected:
    void OnCreated() override;
    void OnClose() override;

private:
    Task<> DismissAsync(double seconds, CancellationToken token);
    void StopTimer();
    std::unique_ptr<CancellationSource> timer;
};
