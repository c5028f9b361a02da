#pragma once

#include "flows/assistant/AssistantSurfaceCatalog.h"
#include "foundation/screens/UIFactory.h"
#include "services/assistant/AssistantApi.h"

#include <set>

class AssistantPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Assistant";
    AssistantPopupDataModel() : DataModelBase(ADDRESS) {}
};

/// The coach on the screen, as the service drives him.
class AssistantPopupBase : public PresenterBase
{
public:
    using DataModel = AssistantPopupDataModel;

    /// Opens with the hint, or changes to it.
    virtual void ShowHint(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout) = 0;
    /// Away at once, without a motion.
    virtual void PrepareHidden() = 0;
    /// How the template, or the last hint, arranged him.
    virtual AssistantSizeLayout CaptureLayout() const = 0;
};

/// The hints of a reply that are not done with.
class HintQueue
{
public:
    HintQueue(const GetHintResponse& reply, const std::set<QString>& retired);
    /// Null when nothing is left to say.
    const AssistantHint* Current() const { return kept.empty() ? nullptr : &kept.front(); }

private:
    std::vector<AssistantHint> kept;
};

class IAssistantService
{
public:
    virtual ~IAssistantService() = default;
    /// Lets the coach say what there is to say on this screen. Call `Hide` when it is left.
    virtual Task<> ShowForAsync(AssistantSurface surface, QQuickItem* container, Until left) = 0;
    virtual void Hide() = 0;
};

/// Brings the server's hints to the screen. A template may have a coach of its own; all others share one, who moves
/// from screen to screen.
class AssistantService : public IAssistantService
{
public:
    AssistantService(UIFactory& factory, IAssistantApi& api, const AssistantSurfaceCatalog& catalog,
                     IRestLogger& logger)
        : factory(factory), api(api), catalog(catalog), logger(logger)
    {
    }
    ~AssistantService() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<> ShowForAsync(AssistantSurface surface, QQuickItem* container, Until left) override;
    void Hide() override;

private:
    AssistantPopupBase* FindPlaced(QQuickItem& container) const;
    AssistantPopupBase* EnsureShared(QQuickItem& container);
    Task<> DismissRemoteAsync(QString hintCode);

    UIFactory& factory;
    IAssistantApi& api;
    const AssistantSurfaceCatalog& catalog;
    IRestLogger& logger;
    QPointer<AssistantPopupBase> shared;
    QPointer<AssistantPopupBase> active;
    std::optional<AssistantHint> shownHint;
    std::optional<AssistantSizeLayout> activeLayout;
    std::set<QString> retired; // until the program ends; from then on the server remembers
    CancellationSource life;
};

struct AssistantInstaller
{
    static void InstallBindings(Container& container);
};
