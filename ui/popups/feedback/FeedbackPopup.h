/*
 * Asks the player for a rating, a contact and a message, and sends them. Each layer narrows what
 * the next one sees: a face turns its button's click into a rating, the view joins all faces into
 * one event and both ways of closing into another, and the presenter handles just those and the
 * submit. The presenter keeps the choice and the state of the sending, which OnInitialize resets
 * for each showing.
 */
#pragma once

#include "doors/Popups.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/InputElements.h"
#include "engine/elements/TextElement.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "services/feedback/FeedbackService.h"

/// One of the faces that a player answers with.
class FeedbackFaceButton : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    ELEMENT(ImageElement, faceImage)
    Q_PROPERTY(QString selectedSprite MEMBER selectedSprite REQUIRED)
    Q_PROPERTY(QString unselectedSprite MEMBER unselectedSprite REQUIRED)
    Q_PROPERTY(QColor labelColor MEMBER labelColor)
    Q_PROPERTY(Face rating MEMBER rating REQUIRED)
    Q_PROPERTY(bool selected READ IsSelected NOTIFY selectedChanged)
public:
    // Gives QML names for the ratings. The values equal those of FeedbackRating, which lets
    // Rating() cast straight back; `None` is left out because a face must stand for an answer.
    enum Face
    {
        Angry = int(FeedbackRating::Angry),
        Thinking = int(FeedbackRating::Thinking),
        Love = int(FeedbackRating::Love),
    };
    Q_ENUM(Face)
    explicit FeedbackFaceButton(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<FeedbackRating> Clicked;

    // Swaps the sprite and emits selectedChanged even when the value is the same as before.
    void SetSelected(bool value);
    bool IsSelected() const { return selected; }
    FeedbackRating Rating() const { return FeedbackRating(rating); }
    QColor LabelColor() const { return labelColor; }

Q_SIGNALS:
    void selectedChanged();

protected:
    void OnCreated() override;

private:
    QString selectedSprite;
    QString unselectedSprite;
    QColor labelColor = Qt::white;
    // The property is REQUIRED, so QML has to set it; the default only fills the field until then.
    Face rating = Love;
    bool selected = false;
    Subscription click;
};

class FeedbackPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, ratingLabel)
    ELEMENT(InputElement, contactInput)
    ELEMENT(InputElement, messageInput)
    ELEMENT(ButtonElement, submitButton)
    ELEMENT(ButtonElement, outsideButton) // the area around the card
    ELEMENT(ButtonElement, closeButton)
public:
    // A click does not change the faces by itself: the selection moves when the presenter answers
    // with ShowSelection.
    Event<FeedbackRating> FaceClicked;
    Event<> SubmitClicked;
    // Raised by the close button too, not just by the area around the card.
    Event<> OutsideClicked;

    /// The label takes the colour of the chosen face. `None` chooses none.
    void ShowSelection(FeedbackRating rating, const QString& label);
    void ClearInputs();
    void SetSubmitInteractable(bool value) { submitButton->SetInteractable(value); }
    QString MessageText() const { return messageInput->Text(); }
    QString ContactText() const { return contactInput->Text(); }

protected:
    void OnCreated() override;

private:
    QList<FeedbackFaceButton*> faces; // all that stand in the template
    // Kept for the life of the view, while the presenter's subscriptions to the view's events end
    // with each showing.
    Subscriptions clicks;
};

/// The player says how he likes the game. A sending goes on when he closes the popup meanwhile.
class FeedbackPopupPresenter : public Presenter<FeedbackPopupView, FeedbackPopupDataModel>
{
public:
    static inline const QString LOVE_LABEL = QStringLiteral("عالی بود");
    static inline const QString THINKING_LABEL = QStringLiteral("معمولی بود");
    static inline const QString ANGRY_LABEL = QStringLiteral("راضی نبودم");
    static inline const QString EMPTY_MESSAGE_ERROR = QStringLiteral("لطفا نظرت رو بنویس");
    static inline const QString SENT_MESSAGE = QStringLiteral("ممنون! بازخوردت ثبت شد");

    FeedbackPopupPresenter(FeedbackService& feedback, IToastService& toast, IRestLogger& logger)
        : feedback(feedback), toast(toast), logger(logger)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    static QString LabelFor(FeedbackRating rating);
    void ChooseFace(FeedbackRating value);
    Task<> SubmitAsync(CancellationToken token);

    FeedbackService& feedback;
    IToastService& toast;
    IRestLogger& logger;
    // A submit without a chosen face sends `None`.
    FeedbackRating rating = FeedbackRating::None;
    // Set when a send starts and cleared by a failure that leaves the form open for another try.
    // After other outcomes it stays set until the next OnInitialize.
    bool isSending = false;
    int showing = 0; // The answer to a send belongs to the showing that it came from.
};
