/*
 * Loads the QML template of the pitch while frames go on, and hands out its root as a viewer that
 * has its container injected. CreateAsync waits on the frame loop, then builds the item in two
 * stages. A loader destroyed during the wait ends in an exception, while a failed load or a caller
 * who cancelled gets null. The finished item belongs to the returned handle and not to the QML
 * engine.
 */
#include "simulation/visuals/MatchFieldViewerLoader.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/frames/FrameLoop.h"

#include <QQmlComponent>
#include <QQmlEngine>

// The linker drops a static library's module that nobody names.
void qml_register_types_Simulation();

MatchFieldViewerLoader::MatchFieldViewerLoader(QQmlEngine& engine, Container& container, IRestLogger& logger)
    : engine(engine), container(container), logger(logger)
{
    qml_register_types_Simulation();
}

Task<MatchFieldViewerPointer> MatchFieldViewerLoader::CreateAsync(QQuickItem* parent, CancellationToken token)
{
    const CancellationToken alive = life.Token();
    const QString address = QString::fromLatin1(MatchFieldAddress);
    // The item can be deleted while the template loads; the QPointer then turns null instead of
    // dangling.
    const QPointer<QQuickItem> place = parent ? parent : defaultParent.data();
    // Without a template the component never gets ready, and says so below.
    const QUrl url = AssetCatalog::FindTemplate(address).value_or(QUrl());
    const auto component = std::make_shared<QQmlComponent>(&engine, url, QQmlComponent::Asynchronous);
    co_await FrameLoop::Current().WaitUntil([component] { return !component->isLoading(); }, alive);
    // The loader itself may be gone after the wait, so this comes before its logger or engine is
    // touched.
    alive.ThrowIfCancelled();
    if (!component->isReady())
    {
        logger.Error("[MatchFieldViewerLoader] The template '" + address + "' failed to load. " +
                     component->errorString());
        co_return nullptr;
    }
    if (token.IsCancelled())
        co_return nullptr;

    // Creation is split so that parent and services are set before completeCreate runs the
    // componentComplete handlers.
    QObject* made = component->beginCreate(engine.rootContext());
    auto* item = qobject_cast<QQuickItem*>(made);
    auto* viewer = dynamic_cast<IMatchFieldViewer*>(made);
    if (item && viewer)
    {
        QQmlEngine::setObjectOwnership(made, QQmlEngine::CppOwnership);
        item->setParentItem(place);
        viewer->Inject(container);
    }
    // A creation once begun has to be completed, even if the root is of the wrong kind and is
    // deleted below.
    if (made)
        component->completeCreate();
    if (item && viewer)
        // It may be in the middle of its own work when it is let go.
        co_return MatchFieldViewerPointer(viewer, [made](IMatchFieldViewer*) { made->deleteLater(); });
    logger.Error("[MatchFieldViewerLoader] The template '" + address + "' has no MatchFieldViewer. " +
                 component->errorString());
    delete made;
    co_return nullptr;
}
