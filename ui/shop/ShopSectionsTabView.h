#pragma once

#include "engine/elements/ScrollElement.h"
#include "engine/tasks/Busy.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/RetryOffer.h"
#include "ui/shop/SectionElement.h"

#include <QQmlListProperty>

#include <map>

/// A section that a tab can show: which products, under what title, and how they are laid out.
class SectionConfig : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString code MEMBER code) // as the server calls it
    Q_PROPERTY(QString title MEMBER title)
    Q_PROPERTY(QColor titleColor MEMBER titleColor)
    ELEMENT(QQmlComponent, sectionElementTemplate)
    ELEMENT(QQmlComponent, shopElementTemplate)
    Q_PROPERTY(double leftPadding MEMBER leftPadding)
    Q_PROPERTY(double rightPadding MEMBER rightPadding)
    Q_PROPERTY(double topPadding MEMBER topPadding)
    Q_PROPERTY(double bottomPadding MEMBER bottomPadding)
    Q_PROPERTY(QSizeF cellSize MEMBER cellSize)
    Q_PROPERTY(QSizeF spacing MEMBER spacing)
    Q_PROPERTY(SectionElement::GridConstraint constraint MEMBER constraint)
    Q_PROPERTY(int constraintCount MEMBER constraintCount)
    Q_PROPERTY(int warmCount MEMBER warmCount)
public:
    SectionElement::GridSettings Grid() const
    {
        return {{leftPadding, topPadding, rightPadding, bottomPadding}, cellSize, spacing, constraint, constraintCount};
    }

    QString code;
    QString title;
    QColor titleColor = Qt::white;
    int warmCount = 6; // cells that are made ahead

private:
    double leftPadding = 0;
    double rightPadding = 0;
    double topPadding = 0;
    double bottomPadding = 0;
    QSizeF cellSize;
    QSizeF spacing;
    SectionElement::GridConstraint constraint = SectionElement::GridConstraint::FixedColumnCount;
    int constraintCount = 1;
};

/// Sections of the shop below each other, in the order of the template.
class ShopSectionsTabView : public ViewBase
{
    Q_OBJECT
    ELEMENT(QQuickItem, sectionsRoot)
    ELEMENT(ScrollElement, scrollRect)
    ELEMENT(RetryOffer, retry)
    Q_PROPERTY(QQmlListProperty<SectionConfig> sectionConfigs READ SectionConfigs)
    /// What the balances cover of the list.
    Q_PROPERTY(double headerHeight MEMBER headerHeight)
    /// 0 at the list's beginning, 1 once something lies behind the balances.
    Q_PROPERTY(double headerShade READ HeaderShade NOTIFY scrolled)
public:
    static constexpr double SCROLL_DURATION = 0.5;

    explicit ShopSectionsTabView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    const std::vector<QString>& SectionCodes();
    /// Makes one element for each section, and cells for it.
    virtual Task<> PrewarmAsync(SectionElement::CellSetup cellSetup, int perFrame, CancellationToken token);
    /// A section without products goes.
    Task<> RenderSectionsAsync(ShopSections byCode, SectionElement::CellSetup cellSetup, int perFrame,
                               CancellationToken token);
    /// While sections are filled, nothing has its final place.
    bool IsRendering() const { return static_cast<bool>(rendering); }
    void RebuildLayout();
    void DeactivateAll();

    /// False when the section is not there. With `highlight` its cells pulse when it has come.
    bool ScrollToSection(const QString& code, bool highlight);
    bool HasActiveSection(const QString& code) const { return TryGetBoundSection(code); }
    /// Null when it is not shown.
    SectionElement* TryGetBoundSection(const QString& code) const;
    void RefreshAffordability();
    /// The cell that sells this product of the app store; null when none does.
    QQuickItem* FindProduct(const QString& sku) const;

Q_SIGNALS:
    void scrolled();

protected:
    void OnCreated() override;

private:
    using SectionPool = Pool<SectionElement>;
    QQmlListProperty<SectionConfig> SectionConfigs() { return {this, &sectionConfigs}; }
    double HeaderShade() const;
    SectionPool& PoolFor(const SectionConfig& config);
    /// The one element of the section; null when none could be made.
    SectionElement* BoundSectionFor(const SectionConfig& config);
    std::vector<SectionElement*> ActiveSections() const;
    void ReorderSections();

    QList<SectionConfig*> sectionConfigs;
    double headerHeight = 0;
    std::map<QString, std::unique_ptr<SectionPool>> sectionPools;
    std::map<QString, SectionElement*> boundSections;
    std::vector<QString> cachedSectionCodes;
    Busy rendering;
    Tween scrollTween;
    Subscription scrolling;
};
