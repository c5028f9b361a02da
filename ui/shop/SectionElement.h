#pragma once

#include "foundation/pool/Pool.h"
#include "foundation/time/CountdownTimer.h"
#include "ui/shop/ShopCellPresenter.h"

/// Some products under one title, in a grid, with the time until they are renewed.
class SectionElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleTxt)
    ELEMENT(QQuickItem, contentRoot)
    ELEMENT(VisualElement, timerRoot)
    ELEMENT(TextElement, timerText)
    // For the template's grid.
    Q_PROPERTY(double leftPadding READ LeftPadding NOTIFY gridChanged)
    Q_PROPERTY(double rightPadding READ RightPadding NOTIFY gridChanged)
    Q_PROPERTY(double topPadding READ TopPadding NOTIFY gridChanged)
    Q_PROPERTY(double bottomPadding READ BottomPadding NOTIFY gridChanged)
    Q_PROPERTY(QSizeF spacing READ Spacing NOTIFY gridChanged)
    Q_PROPERTY(int columns MEMBER columns NOTIFY gridChanged)
public:
    enum class GridConstraint
    {
        Flexible = 0, // as many columns as fit
        FixedColumnCount = 1,
        FixedRowCount = 2,
    };
    Q_ENUM(GridConstraint)
    /// Gives a new cell the services that it needs.
    using CellSetup = std::function<void(ShopCellPresenterBase&)>;
    struct GridSettings
    {
        QMarginsF Padding; // around all cells
        QSizeF CellSize;
        QSizeF Spacing;
        GridConstraint Constraint = GridConstraint::FixedColumnCount;
        int ConstraintCount = 1;
        /// For so many cells in a section of that width.
        int ColumnsFor(int cells, double width) const;
    };
    static constexpr double PULSE_STAGGER = 0.08;

    explicit SectionElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    QString SectionCode;

    /// Fills the section, `perFrame` cells in each frame. Cells are kept and used again.
    Task<> SetupAsync(QString code, QString title, QColor titleColor, ShopProducts products, CellSetup cellSetup,
                      QQmlComponent* cellTemplate, GridSettings grid, int perFrame, CancellationToken token);
    Task<> PrewarmAsync(QQmlComponent* cellTemplate, CellSetup cellSetup, int count, int perFrame,
                        CancellationToken token);
    void SetTitleColor(const QColor& color) { titleTxt->SetColor(color); }
    void RefreshAffordability();
    /// One cell after the other.
    void PlayAttentionPulse();
    /// At once, for who asks where things stand.
    void RebuildLayout() { QMetaObject::invokeMethod(contentRoot, "forceLayout"); }
    /// The cell that sells this product of the app store; null when none does.
    ShopCellPresenterBase* FindProduct(const QString& sku);
    static std::optional<qint64> MinResetUtcMs(const ShopProducts& products);

Q_SIGNALS:
    void gridChanged();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    class CellPool : public Pool<ShopCellPresenterBase>
    {
    public:
        CellPool(QQmlComponent* prefab, QQuickItem* parent, CellSetup setup)
            : Pool(prefab, 0, parent), setup(std::move(setup))
        {
        }

    protected:
        void OnItemCreated(ShopCellPresenterBase* cell) override { setup(*cell); }

    private:
        CellSetup setup;
    };
    void EnsureElementPool(QQmlComponent* cellTemplate, const CellSetup& cellSetup);
    void ApplyGrid(const GridSettings& value, int cells);
    double LeftPadding() const { return grid.Padding.left(); }
    double RightPadding() const { return grid.Padding.right(); }
    double TopPadding() const { return grid.Padding.top(); }
    double BottomPadding() const { return grid.Padding.bottom(); }
    QSizeF Spacing() const { return grid.Spacing; }
    void StartTimer(std::optional<qint64> resetUtcMs);
    void StopTimer();

    GridSettings grid;
    int columns = 1;
    std::optional<CellPool> elementPool;
    std::vector<ShopCellPresenterBase*> boundCells; // in the order of their products
    std::optional<CountdownTimer> timer;
    Subscription ticks;
    std::optional<qint64> sectionResetUtcMs;
};
