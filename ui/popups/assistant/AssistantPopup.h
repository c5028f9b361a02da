/*
 * Holds the look of a speaking character and its bubble as properties for QML, together with the
 * presenter that drives them. Two signals divide the work: layoutChanged is for where things
 * stand, moved for the values that a motion changes from frame to frame. The view keeps hold of
 * its transition to play changed hints, and as that is made in OnCreated, no hint may be changed
 * and no motion stopped before then.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "flows/assistant/AssistantService.h"
#include "ui/popups/assistant/AssistantPopupTransition.h"

/// The coach with a speech bubble.
class AssistantPopupView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Size viewSize MEMBER viewSize)
    Q_PROPERTY(QString upperBodySprite MEMBER upperBodySprite REQUIRED)
    Q_PROPERTY(QString fullBodySprite MEMBER fullBodySprite REQUIRED)
    ELEMENT(ImageElement, characterImage)
    ELEMENT(VisualElement, bubble)
    ELEMENT(TextElement, hintText)
    ELEMENT(AssistantPopupMotion, motion)
    // Where everything stands, from the lower right corner upwards. A coach of a template's own sets his here.
    Q_PROPERTY(QPointF characterPosition MEMBER characterPosition NOTIFY layoutChanged)
    Q_PROPERTY(QSizeF characterSize READ CharacterSize WRITE SetCharacterSize NOTIFY layoutChanged)
    Q_PROPERTY(QPointF bubblePosition MEMBER bubblePosition NOTIFY layoutChanged)
    Q_PROPERTY(double bubbleWidth MEMBER bubbleWidth NOTIFY layoutChanged)
    Q_PROPERTY(QPointF tailOffset MEMBER tailOffset NOTIFY layoutChanged)
    // How far he is below his place, and how high the bubble is while it does not follow its text: else 0.
    Q_PROPERTY(double characterDrop MEMBER characterDrop NOTIFY moved)
    Q_PROPERTY(double bubbleHeight MEMBER bubbleHeight NOTIFY moved)
public:
    // The same numbers as in AssistantViewSize, under names that QML can read, so the view can
    // cast both ways.
    enum Size
    {
        UpperBody = int(AssistantViewSize::UpperBody),
        FullBody = int(AssistantViewSize::FullBody),
    };
    Q_ENUM(Size)
    explicit AssistantPopupView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // Works at once. It is also the middle step of a changing hint and can be called from within
    // Stop, so it must not start or stop a motion itself.
    void Render(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout);
    /// The same with a motion, when the words are others.
    void RenderHintChange(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout);
    // Jumps to the end: to the rest pose, and to the words that were still to come.
    void StopMotion() { hintMotion->Stop(); }
    // Gives back the layout rendered last or, before that, the one set in QML. Whoever wants the
    // template's own has to ask before the first Render.
    AssistantSizeLayout CaptureLayout() const;

    const AssistantPopupMotion& Motion() const { return *motion; }
    void SetCharacterDrop(double value);
    // No value lets the bubble follow its text again; QML sees that as 0.
    void SetBubbleHeight(std::optional<double> value);

Q_SIGNALS:
    void layoutChanged();
    // Kept apart from layoutChanged, so that a running motion does not make QML work out the whole
    // layout in each frame.
    void moved();

protected:
    void OnCreated() override;

private:
    void ApplySize(AssistantViewSize size, const AssistantSizeLayout& layout);
    // Depends on viewSize, so a change of that needs the picture to be set again, as ApplySize
    // does.
    const QString& Sprite() const { return viewSize == FullBody ? fullBodySprite : upperBodySprite; }
    QSizeF CharacterSize() const { return characterSize; }
    void SetCharacterSize(QSizeF value);

    Size viewSize = UpperBody;
    QString upperBodySprite;
    QString fullBodySprite;
    // The words as they were given, to tell whether the next ones are different.
    QString shownHint;
    QPointF characterPosition;
    QSizeF characterSize;
    QPointF bubblePosition;
    double bubbleWidth = 0;
    QPointF tailOffset;
    double characterDrop = 0;
    double bubbleHeight = 0;
    // Null until OnCreated; ViewBase is given the same object as its transition.
    std::shared_ptr<AssistantPopupTransition> hintMotion;
};

// Keeps no state of its own: whether the popup is open is asked of the base, and what it shows is
// left to the view.
class AssistantPopupPresenter : public AssistantPopupBase
{
public:
    void ShowHint(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout) override;
    void PrepareHidden() override;
    AssistantSizeLayout CaptureLayout() const override { return GetView<AssistantPopupView>()->CaptureLayout(); }
};
