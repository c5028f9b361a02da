/*
 * Describes a question or notice as data, and shows it with one, two or no goods-related extras.
 * The builder writes straight into a single shared model, which is then given to PopupFlow. The
 * presenter reads that model once to set up the view, and later picks one of its three actions
 * when the view reports a tap. The view itself knows nothing of the model: it gets plain texts and
 * flags and gives back events.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

enum class ConfirmPopupMode
{
    YesNo = 0,
    Info = 1,
};

// Left as it is, a model is a yes/no question with a backdrop, no blur and empty actions.
class ConfirmPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Confirm";
    using Action = std::function<void()>;

    ConfirmPopupDataModel() : DataModelBase(ADDRESS) {}
    ConfirmPopupMode Mode = ConfirmPopupMode::YesNo;
    bool UseBlur = false;
    bool UseBackdrop = true;
    QString YesText;
    // May be empty, like the other two actions: the button then does no more than close the popup.
    Action YesAction;
    QString NoText;
    Action NoAction;
    QString OkText;
    Action OkAction;
    // Reaches the view in Info mode alone; a yes/no question ignores it.
    bool UseDangerOk = false;
    // Decides whether the popup is a sale at all: while it is empty, isForSale is false even if a
    // price is set.
    QString PictureUrl; // of the thing that it is about
    QString PictureCategory;
    QString Price; // stands on the inviting button
};

/// The game's standard question or notice:
///
///     auto model = ConfirmPopupBuilder().SetTitle("خروج").SetMessage("...").AsYesNo("بله", quit, "خیر", {}).Build();
///     co_await popupFlow.ShowAsync(model);
class ConfirmPopupBuilder : public BuilderBase
{
public:
    using Action = ConfirmPopupDataModel::Action;

    // The model is made here with its full type, which is what lets Model() cast it back without a
    // check.
    ConfirmPopupBuilder() : BuilderBase(std::make_shared<ConfirmPopupDataModel>()) {}
    ConfirmPopupDataModel& Model() const { return static_cast<ConfirmPopupDataModel&>(*DataModel); }

    ConfirmPopupBuilder& SetTitle(const QString& title);
    ConfirmPopupBuilder& SetMessage(const QString& message);
    ConfirmPopupBuilder& AsYesNo(const QString& yesText, Action yesAction, const QString& noText, Action noAction);
    ConfirmPopupBuilder& AsInfo(const QString& okText, Action okAction);
    ConfirmPopupBuilder& WithDangerOk();
    /// A question before something is bought shows it, and its price in coins.
    ConfirmPopupBuilder& ForSale(const QString& pictureUrl, const QString& pictureCategory, const QString& price);
    ConfirmPopupBuilder& WithoutBackdrop();
    ConfirmPopupBuilder& WithBlur(bool enabled);
    // Hands out the builder's own model, not a copy. A setter called on the same builder
    // afterwards still changes what was built.
    DataModelPointer Build() override { return DataModel; }
};

class ConfirmPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, messageText)
    ELEMENT(VisualElement, yesNoGroup)
    ELEMENT(ButtonElement, yesButton)
    ELEMENT(ButtonElement, noButton)
    ELEMENT(VisualElement, infoGroup)
    ELEMENT(ButtonElement, okButton)
    ELEMENT(ImageElement, picture)
    Q_PROPERTY(bool danger MEMBER danger NOTIFY captionsChanged)
    Q_PROPERTY(QString yesCaption MEMBER yesCaption NOTIFY captionsChanged)
    Q_PROPERTY(QString noCaption MEMBER noCaption NOTIFY captionsChanged)
    Q_PROPERTY(QString okCaption MEMBER okCaption NOTIFY captionsChanged)
    Q_PROPERTY(QString price MEMBER price NOTIFY captionsChanged)
    Q_PROPERTY(bool isForSale MEMBER isForSale NOTIFY captionsChanged)
public:
    Event<> YesClicked;
    Event<> NoClicked;
    Event<> OkClicked;

    void SetTitle(const QString& title) { titleText->SetText(title); }
    void SetMessage(const QString& message) { messageText->SetText(message); }
    void SetupYesNo(const QString& yesText, const QString& noText);
    void SetupInfo(const QString& okText, bool useDanger);
    /// Without a picture a whistle stands for the question.
    void ShowGoods(const QString& pictureUrl, const QString& pictureCategory, const QString& priceText);

Q_SIGNALS:
    // Shared by all six properties. The setters store their values first and ShowGroup emits it
    // once, so QML sees them change together.
    void captionsChanged();

protected:
    void OnCreated() override;

private:
    void ShowGroup(bool isInfo);

    bool danger = false;
    QString yesCaption;
    QString noCaption;
    QString okCaption;
    QString price;
    bool isForSale = false;
    // Kept as a member so that a later ShowGoods can cancel a load that is still under way.
    ImageLoadHandle pictureLoad;
    Subscriptions clicks;
};

class ConfirmPopupPresenter : public Presenter<ConfirmPopupView, ConfirmPopupDataModel>
{
protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    // The argument is a pointer to one of the model's action fields, so three buttons share one
    // path.
    void Choose(ConfirmPopupDataModel::Action ConfirmPopupDataModel::*action);
};
