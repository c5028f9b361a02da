#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/SettingsButton.h"
#include "ui/currency/CurrencySection.h"

#include <QQmlListProperty>

#include <map>

/// Where a section stands when there are too many for one row.
class GridSlot : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* item MEMBER item)
    Q_PROPERTY(int column MEMBER column)
    Q_PROPERTY(int row MEMBER row)
    Q_PROPERTY(double width MEMBER width)
public:
    QQuickItem* item = nullptr;
    int column = 0; // 0 left, 1 centre, 2 right
    int row = 0;
    double width = 0; // 0: the item's own
};

/// Puts the shown children in one row that ends on the right, or in a grid when there are many.
class CurrencyHeaderLayout : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int singleRowLimit MEMBER singleRowLimit)
    Q_PROPERTY(double spacing MEMBER spacing)
    Q_PROPERTY(double rowModeRightInset MEMBER rowModeRightInset)
    Q_PROPERTY(double rowSpacing MEMBER rowSpacing)
    Q_PROPERTY(double leftPadding MEMBER leftPadding)
    Q_PROPERTY(double rightPadding MEMBER rightPadding)
    Q_PROPERTY(double topPadding MEMBER topPadding)
    Q_PROPERTY(double bottomPadding MEMBER bottomPadding)
    Q_PROPERTY(QQmlListProperty<GridSlot> gridSlots READ GridSlots)
public:
    explicit CurrencyHeaderLayout(QQuickItem* parent = nullptr) : VisualElement(parent) {}

protected:
    void OnCreated() override;
    void updatePolish() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    QQmlListProperty<GridSlot> GridSlots() { return {this, &gridSlots}; }
    std::vector<QQuickItem*> Shown() const;
    double AuthoredWidth(QQuickItem* child);
    void PlaceRow(const std::vector<QQuickItem*>& shown);
    void PlaceGrid(const std::vector<QQuickItem*>& shown);

    int singleRowLimit = 3;
    double spacing = 40;
    double rowModeRightInset = 0;
    double rowSpacing = 14;
    double leftPadding = 0;
    double rightPadding = 0;
    double topPadding = 0;
    double bottomPadding = 0;
    QList<GridSlot*> gridSlots;
    std::map<QQuickItem*, double> authoredWidths; // first measured, so that placing never feeds back
};

/// The balances over the pages. It shows the currencies that the open page asks for.
class CurrencyHeaderView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(CurrencyHeaderLayout, layout) // holds the sections
    ELEMENT(SettingsButton, settingsButton)
public:
    explicit CurrencyHeaderView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    ~CurrencyHeaderView() override;

    struct Services
    {
        ICurrencySource& source;
        const CurrencyCatalog& catalog;
        ICurrencyVisibility& visibility;
        ICurrencyHeaderForeground& foreground;
        IRestLogger& logger;
        /// Puts the header above the popups, or behind them.
        std::function<void(bool)> bringToFront;
    };
    /// Follows the balances from now on.
    void Follow(Services value);

    /// With the key of the tapped section.
    Event<const QString&> CurrencyTapped;

    void SetValue(const QString& key, qint64 value) { SetAmount(key, {value}); }
    void SetAmount(const QString& key, const CurrencyAmount& amount);
    /// Shown or hidden. Null when there is none.
    CurrencySectionView* TryGetHoldTarget(const QString& key) const;
    /// Only a shown one.
    CurrencySectionView* TryGetGainTarget(const QString& key) const;

private:
    void Apply(const CurrencyState& state);
    void ApplyEnabledKeys(const std::set<QString>& keys);
    void RefreshFromSource();
    Task<> TickAsync(CancellationToken token);

    std::map<QString, CurrencySectionView*> byKey;
    std::vector<RegenCurrencySectionView*> regenSections;
    std::optional<Services> services;
    Subscriptions links;
    CancellationSource life;
};
