#pragma once

#include "engine/elements/ButtonElement.h"
#include "foundation/screens/PopupFlow.h"
#include "services/attention/SeenOccurrenceStore.h"
#include "services/rewards/DailyLoginService.h"

/// Lets the calendar of presents open by itself once a day, by the days of the server.
class DailyLoginAutoOpenGate
{
public:
    static inline const QString PREFS_KEY = QStringLiteral("daily_login.auto_open");
    static inline const QString CODE = QStringLiteral("daily_login");

    explicit DailyLoginAutoOpenGate(IPreferences& preferences) : opened(PREFS_KEY, preferences) {}
    bool ShouldOpen(const DailyLoginStatus& status) const
    {
        return status.Visible && opened.HasUnseen({KeyFor(status)});
    }
    void MarkOpened(const DailyLoginStatus& status)
    {
        opened.PruneTo({KeyFor(status)});
        opened.MarkSeen({KeyFor(status)});
    }

private:
    static QString KeyFor(const DailyLoginStatus& status)
    {
        return SeenOccurrenceStore::OccurrenceKey(CODE, status.DayKey);
    }
    SeenOccurrenceStore opened;
};

/// Leads to the calendar of presents, and opens it by itself when there is a new day.
class DailyLoginBadge : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(bool claimReady MEMBER claimReady NOTIFY changed)
public:
    struct Services
    {
        DailyLoginService& dailyLogin;
        PopupFlow& popups;
        IPreferences& preferences;
        IRestLogger& logger;
    };
    explicit DailyLoginBadge(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~DailyLoginBadge() override { refresh.Cancel(); }

    void Follow(const Services& value);
    /// With `allowAutoOpen` it ends when the popup that it opened has gone.
    Task<> RefreshAsync(bool allowAutoOpen, Until closed);
    /// A popup that made way for a lucky box comes back.
    Task<> ReopenPendingAsync();

Q_SIGNALS:
    void changed();

private:
    Task<> TryAutoOpenAsync(DailyLoginStatus status);
    Task<> OpenPopupAsync();
    void ApplyState(const DailyLoginStatus& status);
    Task<> RefreshLaterAsync(qint64 refreshAt, Until stopped);

    const Services* services = nullptr;
    std::optional<DailyLoginAutoOpenGate> autoOpenGate;
    bool claimReady = false;
    bool isOpeningPopup = false;
    bool reopenAfterLuckyBox = false;
    CancellationSource refresh;
    Subscriptions links;
};
