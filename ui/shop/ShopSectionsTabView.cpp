#include "ui/shop/ShopSectionsTabView.h"

void ShopSectionsTabView::OnCreated()
{
    scrolling = scrollRect->Scrolled.Subscribe([this] { Q_EMIT scrolled(); });
}

double ShopSectionsTabView::HeaderShade() const
{
    constexpr double way = 120;
    return scrollRect ? std::clamp(scrollRect->Position().y() / way, 0.0, 1.0) : 0;
}

const std::vector<QString>& ShopSectionsTabView::SectionCodes()
{
    if (cachedSectionCodes.empty())
        for (const SectionConfig* config : sectionConfigs)
            if (!config->code.isEmpty())
                cachedSectionCodes.push_back(config->code);
    return cachedSectionCodes;
}

Task<> ShopSectionsTabView::PrewarmAsync(SectionElement::CellSetup cellSetup, int perFrame, CancellationToken token)
{
    for (const SectionConfig* config : sectionConfigs)
    {
        if (config->code.isEmpty())
            continue;
        SectionPool& pool = PoolFor(*config);
        co_await pool.WarmAsync(1, perFrame, token);
        for (const QPointer<SectionElement>& section : pool.Items())
            co_await section->PrewarmAsync(config->shopElementTemplate, cellSetup, config->warmCount, perFrame, token);
    }
}

Task<> ShopSectionsTabView::RenderSectionsAsync(ShopSections byCode, SectionElement::CellSetup cellSetup, int perFrame,
                                                CancellationToken token)
{
    const Busy::Hold hold = rendering.Begin();
    bool isOrderNew = false;
    for (const SectionConfig* config : sectionConfigs)
    {
        if (config->code.isEmpty())
            continue;
        const auto products = byCode.find(config->code);
        const bool isOffered = products != byCode.end() && !products->second.empty();
        SectionElement* section = isOffered ? BoundSectionFor(*config) : TryGetBoundSection(config->code);
        if (!section)
            continue;
        isOrderNew |= section->IsActive() != isOffered;
        section->SetActive(isOffered);
        if (isOffered)
            co_await section->SetupAsync(config->code, config->title, config->titleColor, products->second, cellSetup,
                                         config->shopElementTemplate, config->Grid(), perFrame, token);
    }
    if (isOrderNew)
        ReorderSections();
}

ShopSectionsTabView::SectionPool& ShopSectionsTabView::PoolFor(const SectionConfig& config)
{
    std::unique_ptr<SectionPool>& pool = sectionPools[config.code];
    if (!pool)
        pool = std::make_unique<SectionPool>(config.sectionElementTemplate, 0, sectionsRoot);
    return *pool;
}

SectionElement* ShopSectionsTabView::BoundSectionFor(const SectionConfig& config)
{
    SectionElement*& section = boundSections[config.code];
    if (!section)
        section = PoolFor(config).Request();
    return section;
}

std::vector<SectionElement*> ShopSectionsTabView::ActiveSections() const
{
    std::vector<SectionElement*> active;
    for (const SectionConfig* config : sectionConfigs)
        if (SectionElement* section = TryGetBoundSection(config->code))
            active.push_back(section);
    return active;
}

void ShopSectionsTabView::ReorderSections()
{
    for (SectionElement* section : ActiveSections())
        if (QQuickItem* last = sectionsRoot->childItems().last(); last != section)
            section->stackAfter(last);
}

void ShopSectionsTabView::RebuildLayout()
{
    for (SectionElement* section : ActiveSections())
        section->RebuildLayout();
    QMetaObject::invokeMethod(sectionsRoot, "forceLayout");
}

void ShopSectionsTabView::DeactivateAll()
{
    for (SectionElement* section : ActiveSections())
        section->SetActive(false);
}

SectionElement* ShopSectionsTabView::TryGetBoundSection(const QString& code) const
{
    const auto found = boundSections.find(code);
    return found != boundSections.end() && found->second && found->second->IsActive() ? found->second : nullptr;
}

bool ShopSectionsTabView::ScrollToSection(const QString& code, bool highlight)
{
    SectionElement* const target = TryGetBoundSection(code);
    if (!target)
        return false;
    RebuildLayout();
    const auto pulse = [target, highlight] {
        if (highlight)
            target->PlayAttentionPulse();
    };
    const double scrollable = std::max(scrollRect->ContentSize().height() - scrollRect->height(), 0.0);
    // In the middle of what the balances leave free. What is taller begins there.
    const double room = scrollRect->height() - headerHeight - target->height();
    const double top = target->mapToItem(scrollRect->Content(), QPointF()).y();
    const double offset = std::clamp(top - headerHeight - std::max(room / 2, 0.0), 0.0, scrollable);
    QMetaObject::invokeMethod(scrollRect->Area(), "cancelFlick");
    scrollTween.Kill();
    if (std::abs(offset - scrollRect->Position().y()) < 1)
    {
        pulse(); // It stands there already: the only answer must not come late.
        return true;
    }
    const auto move = [this](const double& y) {
        if (scrollRect->Area()->property("dragging").toBool())
            scrollTween.Kill(); // The finger knows better.
        else
            scrollRect->SetPosition({0, y});
    };
    scrollTween = Tween::To<double>([this] { return scrollRect->Position().y(); }, move, offset, SCROLL_DURATION)
                      .SetEase(QEasingCurve::InOutSine)
                      .SetLink(this)
                      .OnComplete(pulse);
    return true;
}

void ShopSectionsTabView::RefreshAffordability()
{
    for (SectionElement* section : ActiveSections())
        section->RefreshAffordability();
}

QQuickItem* ShopSectionsTabView::FindProduct(const QString& sku) const
{
    for (SectionElement* section : ActiveSections())
        if (ShopCellPresenterBase* cell = section->FindProduct(sku))
            return cell;
    return nullptr;
}
