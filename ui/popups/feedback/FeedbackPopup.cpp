/*
 * Collects a face, a contact and a message and sends them through the feedback service. Clicks go
 * from the buttons to the view's events and from there to the presenter, which listens only while
 * open. OnInitialize begins a new showing with a clean form, and SubmitAsync checks after its
 * await whether that showing is still the current one. The player gets a toast for the answer even
 * when the popup has closed.
 */
#include "ui/popups/feedback/FeedbackPopup.h"

#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"

const DeclaredScreen<FeedbackPopupPresenter> declared;

void FeedbackFaceButton::OnCreated()
{
    click = button->Clicked.Subscribe([this] { Clicked.Raise(Rating()); });
    SetSelected(false);
}

void FeedbackFaceButton::SetSelected(bool value)
{
    selected = value;
    faceImage->SetSource(value ? selectedSprite : unselectedSprite);
    Q_EMIT selectedChanged();
}

void FeedbackPopupView::OnCreated()
{
    // Finds faces at any depth of the object tree, so one added to the template takes part without
    // a change here.
    faces = findChildren<FeedbackFaceButton*>();
    for (FeedbackFaceButton* face : faces)
        clicks += face->Clicked.Subscribe([this](FeedbackRating rating) { FaceClicked.Raise(rating); });
    clicks += submitButton->Clicked.Subscribe([this] { SubmitClicked.Raise(); });
    for (ButtonElement* way : {outsideButton, closeButton})
        clicks += way->Clicked.Subscribe([this] { OutsideClicked.Raise(); });
}

void FeedbackPopupView::ShowSelection(FeedbackRating rating, const QString& label)
{
    // `None` is no value of Face, so it deselects all faces, and the label keeps its last colour.
    for (FeedbackFaceButton* face : faces)
    {
        face->SetSelected(face->Rating() == rating);
        if (face->IsSelected())
            ratingLabel->SetColor(face->LabelColor());
    }
    ratingLabel->SetText(label);
}

void FeedbackPopupView::ClearInputs()
{
    contactInput->SetText({});
    messageInput->SetText({});
}

void FeedbackPopupPresenter::OnInitialize()
{
    ++showing;
    rating = FeedbackRating::None;
    isSending = false;
    GetView().ShowSelection(rating, {});
    GetView().ClearInputs();
    GetView().SetSubmitInteractable(true);
}

void FeedbackPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    FeedbackPopupView& view = GetView();
    whileOpen += view.FaceClicked.Subscribe([this](FeedbackRating value) { ChooseFace(value); });
    // Tied to the presenter; a token from UntilClosed would cancel the send together with the
    // showing.
    whileOpen += view.SubmitClicked.Subscribe([this] { Forget(SubmitAsync(CancellationToken::Of(this))); });
    whileOpen += view.OutsideClicked.Subscribe([this] { Hide(); });
}

void FeedbackPopupPresenter::ChooseFace(FeedbackRating value)
{
    rating = value;
    GetView().ShowSelection(rating, LabelFor(rating));
}

QString FeedbackPopupPresenter::LabelFor(FeedbackRating rating)
{
    switch (rating)
    {
    case FeedbackRating::Angry:
        return ANGRY_LABEL;
    case FeedbackRating::Thinking:
        return THINKING_LABEL;
    case FeedbackRating::Love:
        return LOVE_LABEL;
    case FeedbackRating::None:
        break;
    }
    return {};
}

Task<> FeedbackPopupPresenter::SubmitAsync(CancellationToken token)
{
    if (isSending)
        co_return;
    const QString message = GetView().MessageText();
    // Trimming serves this test only: a message of "  ok " is sent with its spaces.
    if (message.trimmed().isEmpty())
    {
        toast.Show(EMPTY_MESSAGE_ERROR, ToastType::Error);
        co_return;
    }
    // Both are copied before the await, because the player can choose another face or reopen the
    // popup while the send runs.
    const int sentIn = showing;
    const FeedbackRating sent = rating;
    isSending = true;
    GetView().SetSubmitInteractable(false);
    const Result<> reply = co_await feedback.SubmitAsync(sent, GetView().ContactText(), message, token);
    // The number catches a popup that was closed and opened again, IsActive one that stayed
    // closed. A send from showing 1 answered in showing 2 fails the first test and leaves the new
    // form alone.
    const bool isStillOpen = showing == sentIn && IsActive();
    if (reply.IsSuccess())
    {
        toast.Show(SENT_MESSAGE, ToastType::Success);
        if (!isStillOpen)
        {
            logger.Info(QStringLiteral("[Feedback] Sent after the popup was closed; store rating not offered."));
            co_return;
        }
        Model().AskForStoreRating = sent == FeedbackRating::Love;
        Hide();
        co_return;
    }
    toast.Show(ErrorCatalog::ToMessage(reply.Error()), ToastType::Error);
    if (!isStillOpen)
        co_return;
    // The inputs are left filled for another try; with the service no longer enabled there is none
    // to make, so the popup closes.
    if (feedback.IsEnabled())
    {
        isSending = false;
        GetView().SetSubmitInteractable(true);
    }
    else
        Hide();
}
