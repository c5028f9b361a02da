/*
 * Declares the entrance animation and the view of the squad tab, both usable from QML. The view
 * sends the player's clicks out as events and is drawn through its Render and Set methods. It
 * keeps a few flags about what is shown, while the line-up itself is passed in and handed on to
 * the board. Colours and pictures can be set from QML.
 */
#pragma once

#include "foundation/screens/ViewBase.h"
#include "foundation/widgets/NumberTicker.h"
#include "foundation/widgets/WidgetBehaviour.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/squad/SquadBoardView.h"
#include "ui/common/squad/SquadDisplayFilter.h"

#include <QQmlListProperty>

/// Lets the panels of the tab come in one after another each time it is shown. Nobody can touch them before they are
/// all there.
class SquadTabEntranceAnimator : public WidgetBehaviour
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlListProperty<QQuickItem> groups READ Groups)
public:
    explicit SquadTabEntranceAnimator(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}
    // The sequence works on the groups and calls back into this object at its end, so it must not
    // outlive it.
    ~SquadTabEntranceAnimator() override { sequence.Kill(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // The property wraps the address of the list, so QML puts its items straight into `groups`.
    QQmlListProperty<QQuickItem> Groups() { return {this, &groups}; }
    void Restore();

    // Plain pointers: the animator changes these items but does not own or delete them.
    QList<QQuickItem*> groups;
    Sequence sequence = Sequence::None();
};

class SquadTabView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(SquadBoardView, board)
    ELEMENT(RetryOffer, retry) // on the empty board
    ELEMENT(SquadDisplayFilter, displayFilter)
    ELEMENT(NumberTicker, teamRatingTicker)
    ELEMENT(NumberTicker, additionalOverallTicker)
    ELEMENT(ImageElement, additionalOverallImage)
    ELEMENT(TextElement, capCounterTxt)
    ELEMENT(VisualElement, recoveryCountdownRoot)
    ELEMENT(TextElement, recoveryCountdownTxt)
    ELEMENT(ButtonElement, infoButton)
    ELEMENT(VisualElement, infoPanelRoot)
    ELEMENT(TextElement, playerPowerTxt)
    ELEMENT(TextElement, bonusPowerTxt)
    ELEMENT(TextElement, penaltyPowerTxt)
    ELEMENT(NumberTicker, finalPowerTicker)
    ELEMENT(VisualElement, footer)
    ELEMENT(ButtonElement, optimizeButton)
    ELEMENT(TextElement, optimizePriceTxt)
    ELEMENT(VisualElement, confirmCancelContainer)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(ButtonElement, editorButton)
    ELEMENT(VisualElement, editorNotif)
    ELEMENT(ButtonElement, backButton)
    Q_PROPERTY(QColor capCounterNormalColor MEMBER capCounterNormalColor)
    Q_PROPERTY(QColor capCounterFullColor MEMBER capCounterFullColor)
    Q_PROPERTY(QString additionalOverallPositiveSprite MEMBER additionalOverallPositiveSprite)
    Q_PROPERTY(QString additionalOverallNegativeSprite MEMBER additionalOverallNegativeSprite)
    Q_PROPERTY(bool weakened READ IsWeakened NOTIFY weakenedChanged)
public:
    explicit SquadTabView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // These five are raised by the handlers connected in OnCreated. The info button has no event,
    // since its panel concerns the view alone.
    Event<> ConfirmClicked;
    Event<> CancelClicked;
    Event<> OptimizeClicked;
    Event<> EditorClicked;
    Event<> BackClicked;

    void RenderLineup(const SquadLineupModel& lineup, const BannerAssetService& banners);
    void RenderPowerInfo(const SquadPowerInfoModel& model);
    /// What ranks add, less what is lost out of position.
    void RenderAdditionalOverall(int net);
    void SetCapCounter(int owned, int max);
    void SetRecoveryCountdown(const QString& countdown);
    void SetDisplayMode(SquadCardDisplayMode filterMode, SquadCardDisplayMode cardMode);
    // True is not enough to enable the button: while there are unsaved changes it stays off, and
    // the value is remembered until they are gone.
    void SetOptimizeAvailable(bool value);
    void SetOptimizePrice(qint64 price, bool canAfford);
    /// Confirm and cancel take the place of everything that needs a saved line-up.
    void SetDirtyMode(bool dirty);
    // Starts again from the hidden look at every call, even if the panel is open, whereas
    // HideInfoPanel does nothing when it is already closed or closing.
    void ShowInfoPanel();
    void HideInfoPanel();

    static QString FormatPower(int value);

Q_SIGNALS:
    // Emitted after isWeakened has its new value, so a QML binding that reads `weakened` in answer
    // gets the current one.
    void weakenedChanged();

protected:
    void OnCreated() override;

private:
    bool IsWeakened() const { return isWeakened; }
    void RefreshOptimizeInteractable();
    void MoveInfoPanel(bool in);

    QColor capCounterNormalColor = Qt::white;
    QColor capCounterFullColor = QColor::fromRgbF(0.9f, 0.25f, 0.25f);
    QString additionalOverallPositiveSprite;
    QString additionalOverallNegativeSprite;
    bool isWeakened = false;
    // Tells where the panel is heading, not what can be seen: it is false as soon as closing
    // begins.
    bool isPanelVisible = false;
    // Kept apart from isDirty, so that the end of a change can bring the button back without the
    // availability being reported again.
    bool hasBetterLineup = false;
    bool isDirty = false;
    Tween punch;
    Sequence panelMotion = Sequence::None();
    // The handlers point back to this view, so their subscriptions are held as a member beside it.
    Subscriptions links;
};
