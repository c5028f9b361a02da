/*
 * Keeps the state behind the levels page and trades measures with its template. The template may
 * set the width and spacing of the bench cards, and the view answers with a scale at which the
 * bench fits. Render places the cards, after which the Play methods find them again by id.
 */
#pragma once

#include "foundation/screens/ViewBase.h"
#include "ui/common/squad/SquadPlayerElement.h"

class PlayerLevelsPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleText)
    ELEMENT(QQuickItem, pitchContainer)
    ELEMENT(QQmlComponent, pitchCardTemplate)
    ELEMENT(VisualElement, benchSection)
    ELEMENT(QQuickItem, benchContainer)
    ELEMENT(QQmlComponent, benchCardTemplate)
    ELEMENT(ButtonElement, continueButton)
    Q_PROPERTY(double benchCardWidth MEMBER benchCardWidth NOTIFY benchChanged)
    Q_PROPERTY(double benchSpacing MEMBER benchSpacing NOTIFY benchChanged)
    Q_PROPERTY(int benchCount READ BenchCount NOTIFY benchCountChanged)
    Q_PROPERTY(double benchScale READ BenchScale NOTIFY benchChanged)
public:
    static inline const QString LEVEL_TITLE = QStringLiteral("سطح بازیکنان");
    static inline const QString ENERGY_TITLE = QStringLiteral("انرژی بازیکنان");
    // Left free at both ends, so BenchScale takes it off twice.
    static constexpr double benchSideMargin = 40;

    explicit PlayerLevelsPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<> ContinueClicked;

    void SetDisplayMode(SquadCardDisplayMode mode);
    void Render(const std::vector<SquadPlayerModel>& pitch, const std::vector<SquadPlayerModel>& substitutes,
                const BannerAssetService& banners);
    /// The rings grow one after another, then the marks of each card appear.
    void PlayGains(const std::vector<int>& cardOrder, const std::map<int, double>& preMatchFillByCard);
    // Call it after PlayGains, which sets the time it starts from.
    void PlayBadgeReveals();
    void PlayEnergyLosses(const std::vector<int>& cardOrder, const std::map<int, int>& kickoffStaminaByCard,
                          const std::map<int, EnergyBand>& kickoffBandByCard);

    int BenchCount() const { return benchCount; }
    /// So that all of the bench can be seen at once.
    double BenchScale() const;
    // Null when the last Render placed no card with this id.
    SquadPlayerElement* CardOf(int cardId) const;

Q_SIGNALS:
    // Also the signal of benchScale, hence raised on a resize and on a new bench, not just for a
    // changed card size.
    void benchChanged();
    void benchCountChanged();

protected:
    void OnCreated() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    void Place(SquadPlayerElement* card, const SquadPlayerModel& model, const BannerAssetService& banners,
               bool isPitchCard);

    // A default the template may overwrite; a changed value raises benchChanged, and benchScale is
    // read anew.
    double benchCardWidth = 318;
    double benchSpacing = 30;
    int benchCount = 0;
    // Empty until the first Render, which builds both pools together.
    std::optional<Pool<SquadPlayerElement>> pitchCards;
    std::optional<Pool<SquadPlayerElement>> benchCards;
    // Pointers to cards that come from the pools, listed anew by each Render.
    std::vector<SquadPlayerElement*> placed;
    double gainsEndTime = 0;
    SquadCardDisplayMode displayMode = SquadCardDisplayMode::Level;
    Subscription clicks;
};
