/*
 * Fills a confirm model through chained setters, carries it into the view, and brings the player's
 * tap back to the model's actions. The presenter's OnInitialize copies the model into the view,
 * which shows either the yes/no group or the info group. A tap on a button is raised again as an
 * event of the view; the presenter, subscribed in OnOpen, answers it in Choose, which runs the
 * matching action and then hides the popup.
 */
#include "foundation/popups/confirm/ConfirmPopup.h"

ConfirmPopupBuilder& ConfirmPopupBuilder::SetTitle(const QString& title)
{
    Model().Title = title;
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::SetMessage(const QString& message)
{
    Model().Body = message;
    return *this;
}

// The later call of AsYesNo and AsInfo decides the mode; what the other one wrote stays in the
// model unread.
ConfirmPopupBuilder& ConfirmPopupBuilder::AsYesNo(const QString& yesText, Action yesAction, const QString& noText,
                                                  Action noAction)
{
    Model().Mode = ConfirmPopupMode::YesNo;
    Model().YesText = yesText;
    Model().YesAction = std::move(yesAction);
    Model().NoText = noText;
    Model().NoAction = std::move(noAction);
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::AsInfo(const QString& okText, Action okAction)
{
    Model().Mode = ConfirmPopupMode::Info;
    Model().OkText = okText;
    Model().OkAction = std::move(okAction);
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::WithDangerOk()
{
    Model().UseDangerOk = true;
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::ForSale(const QString& pictureUrl, const QString& pictureCategory,
                                                  const QString& price)
{
    Model().PictureUrl = pictureUrl;
    Model().PictureCategory = pictureCategory;
    Model().Price = price;
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::WithoutBackdrop()
{
    Model().UseBackdrop = false;
    return *this;
}

ConfirmPopupBuilder& ConfirmPopupBuilder::WithBlur(bool enabled)
{
    Model().UseBlur = enabled;
    return *this;
}

void ConfirmPopupView::OnCreated()
{
    clicks += yesButton->Clicked.Subscribe([this] { YesClicked.Raise(); });
    clicks += noButton->Clicked.Subscribe([this] { NoClicked.Raise(); });
    clicks += okButton->Clicked.Subscribe([this] { OkClicked.Raise(); });
}

void ConfirmPopupView::SetupYesNo(const QString& yesText, const QString& noText)
{
    yesCaption = yesText;
    noCaption = noText;
    ShowGroup(false);
}

void ConfirmPopupView::SetupInfo(const QString& okText, bool useDanger)
{
    okCaption = okText;
    danger = useDanger;
    ShowGroup(true);
}

void ConfirmPopupView::ShowGoods(const QString& pictureUrl, const QString& pictureCategory, const QString& priceText)
{
    // An empty address means that nothing is for sale, and a picture still loading from an earlier
    // call is cancelled.
    isForSale = !pictureUrl.isEmpty();
    price = priceText;
    if (isForSale)
        Forget(pictureLoad.Load(picture, pictureUrl, pictureCategory, QStringLiteral(":/heroes/whistle.svg")));
    else
        pictureLoad.Cancel();
}

void ConfirmPopupView::ShowGroup(bool isInfo)
{
    yesNoGroup->SetActive(!isInfo);
    infoGroup->SetActive(isInfo);
    Q_EMIT captionsChanged();
}

void ConfirmPopupPresenter::OnInitialize()
{
    const ConfirmPopupDataModel& model = Model();
    ConfirmPopupView& view = GetView();
    view.SetBlurRequested(model.UseBlur);
    view.SetBackdropRequested(model.UseBackdrop);
    view.SetTitle(model.Title);
    view.SetMessage(model.Body);
    // Has to come before the Setup call below: ShowGoods emits nothing itself, and the
    // captionsChanged from ShowGroup also announces isForSale and price.
    view.ShowGoods(model.PictureUrl, model.PictureCategory, model.Price);
    if (model.Mode == ConfirmPopupMode::Info)
        view.SetupInfo(model.OkText, model.UseDangerOk);
    else
        view.SetupYesNo(model.YesText, model.NoText);
}

void ConfirmPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().YesClicked.Subscribe([this] { Choose(&ConfirmPopupDataModel::YesAction); });
    whileOpen += GetView().NoClicked.Subscribe([this] { Choose(&ConfirmPopupDataModel::NoAction); });
    whileOpen += GetView().OkClicked.Subscribe([this] { Choose(&ConfirmPopupDataModel::OkAction); });
}

void ConfirmPopupPresenter::Choose(ConfirmPopupDataModel::Action ConfirmPopupDataModel::*action)
{
    // The action may bring down this very presenter, so a guarded pointer is taken before it runs
    // and asked before Hide.
    const QPointer<PresenterBase> self = this;
    // Copied out of the model, so the function outlives its own call even if the model goes
    // meanwhile. An empty action is skipped and the popup just closes. Running it before Hide lets
    // AskAsync find its answer set when the popup has closed.
    if (const auto chosen = Model().*action)
        chosen();
    if (self)
        Hide();
}
