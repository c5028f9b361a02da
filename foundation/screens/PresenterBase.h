#pragma once

#include "engine/tasks/Cancellation.h"
#include "foundation/screens/ViewBase.h"

#include <QObject>
#include <QString>

#include <memory>

/// What a screen is opened with. `AssetCatalogAddress` names its template: "Page/" or "Popup/" and the screen's name.
class DataModelBase
{
public:
    explicit DataModelBase(QString address) : AssetCatalogAddress(std::move(address)) {}
    explicit DataModelBase(const char* address) : DataModelBase(QString::fromLatin1(address)) {}
    virtual ~DataModelBase() = default;

    QString Title;
    QString Body;
    QString AssetCatalogAddress;
};
using DataModelPointer = std::shared_ptr<DataModelBase>;

class BuilderBase
{
public:
    explicit BuilderBase(DataModelPointer model) : DataModel(std::move(model)) {}
    virtual ~BuilderBase() = default;

    BuilderBase& WithTitle(const QString& titleKey)
    {
        DataModel->Title = titleKey;
        return *this;
    }
    BuilderBase& WithBody(const QString& bodyKey)
    {
        DataModel->Body = bodyKey;
        return *this;
    }
    virtual DataModelPointer Build() = 0;

protected:
    DataModelPointer DataModel;
};

struct ButtonConfig
{
    QString Text;
    std::function<void()> OnClick;
    bool CloseOnClick = true;
};

/// For a presenter, or an element of a template, that can load or make something before its page is first shown.
class IPrewarmable
{
public:
    virtual ~IPrewarmable() = default;
    virtual Task<> PrewarmAsync(CancellationToken token) = 0;
};

/// The deciding side of a screen, or of a part of one such as a tab. Derived classes usually start from `Presenter`.
class PresenterBase : public QObject
{
    Q_OBJECT
public:
    PresenterBase() = default;
    ~PresenterBase() override;

    Event<PresenterBase&> Opened;
    Event<PresenterBase&> Closed;
    /// At the end of the frame in which it was shown.
    Event<PresenterBase&> Rendered;

    /// Gives the presenter its view, once, right after its making. A screen's presenter owns its view; that of a tab
    /// leaves it to the template.
    void Attach(ViewBase* value, bool owns = true);
    ViewBase* View() const { return view; }
    /// Null when the view is of another type.
    template <class T>
    T* GetView() const
    {
        return dynamic_cast<T*>(view.data());
    }

    /// Each time before it is shown, also when it is open already.
    virtual void Initialize(DataModelPointer) {}
    void Show();
    void Hide();
    bool IsActive() const { return isActive; }
    bool IsOpen() const { return isActive; }
    /// Ends when the screen has left the player's sight, or is no more.
    static Task<> HasGone(QPointer<PresenterBase> screen);
    /// A page from which nothing leads back: whoever comes home has left all other pages.
    virtual bool IsHome() const { return false; }

protected:
    virtual void OnCreated() {}
    /// The base shows the view.
    virtual void OnOpen();
    /// The base hides the view.
    virtual void OnClose();

    /// What it listens to while it is open: filled in `OnOpen`, ended by itself just before `OnClose`.
    Subscriptions whileOpen;
    /// Fires just before `OnClose`. For the waits and calls of an open screen.
    CancellationToken UntilClosed() const { return closing.Token(); }

private:
    Task<> RaiseRenderedAsync(CancellationToken token);

    QPointer<ViewBase> view;
    bool ownsView = false;
    bool isActive = false;
    std::unique_ptr<CancellationSource> renderWait;
    CancellationSource closing;
};

/// A presenter with a view and a data model of known types. `OnInitialize` finds both in place.
template <class TView, class TModel>
class Presenter : public PresenterBase
{
public:
    using DataModel = TModel;

    void Initialize(DataModelPointer value) final
    {
        if (auto typed = std::dynamic_pointer_cast<TModel>(value))
            model = std::move(typed);
        else if (value)
            throw std::logic_error("a screen was opened with the data model of another");
        if (model)
            OnInitialize();
    }

protected:
    virtual void OnInitialize() {}
    TView& GetView() const { return *PresenterBase::GetView<TView>(); }
    TModel& Model() const { return *model; }

private:
    std::shared_ptr<TModel> model;
};
