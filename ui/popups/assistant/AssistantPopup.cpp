/*
 * Shows a hint in the bubble and keeps the layout that places the character and the bubble.
 * ShowHint either renders at once and opens the popup or, when it is open already, lets the
 * transition swap the words midway. Both ways lead to Render, which sets the text and then the
 * layout; the signals tell QML to place things anew.
 */
#include "ui/popups/assistant/AssistantPopup.h"

#include "foundation/screens/UIFactory.h"

#include <QSvgRenderer>

const DeclaredScreen<AssistantPopupPresenter> declared;

void AssistantPopupView::OnCreated()
{
    characterImage->SetSource(Sprite());
    if (characterSize.isNull())
        SetCharacterSize({});
    // The transition takes the present opacities and scale of the elements as their rest, so it is
    // made here, where they exist, and not in the constructor.
    hintMotion = std::make_shared<AssistantPopupTransition>(*this);
    SetTransition(hintMotion);
}

void AssistantPopupView::SetCharacterSize(QSizeF value)
{
    characterSize = value.isNull() ? QSizeF(QSvgRenderer(Sprite()).defaultSize()) : value;
    Q_EMIT layoutChanged();
}

void AssistantPopupView::SetCharacterDrop(double value)
{
    characterDrop = value;
    Q_EMIT moved();
}

void AssistantPopupView::SetBubbleHeight(std::optional<double> value)
{
    bubbleHeight = value.value_or(0);
    Q_EMIT moved();
}

void AssistantPopupView::Render(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout)
{
    // Kept as it came, before line breaks become markup, since RenderHintChange compares it with a
    // text in the same form.
    shownHint = text;
    hintText->SetText(QString(text).replace('\n', QStringLiteral("<br>")));
    ApplySize(size, layout);
}

void AssistantPopupView::ApplySize(AssistantViewSize size, const AssistantSizeLayout& layout)
{
    // This comes first because Sprite() reads it.
    viewSize = Size(size);
    characterImage->SetSource(Sprite());
    characterPosition = layout.CharacterAnchoredPosition;
    bubblePosition = layout.BubbleAnchoredPosition;
    bubbleWidth = layout.BubbleWidth;
    tailOffset = {layout.TailOffsetX, layout.TailOffsetY};
    // This comes last because its layoutChanged also speaks for the four values set above, which
    // emit nothing themselves.
    SetCharacterSize(layout.CharacterSize);
}

void AssistantPopupView::RenderHintChange(const QString& text, AssistantViewSize size,
                                          const AssistantSizeLayout& layout)
{
    // While other words are on their way, even the ones that still stand there are new.
    if (text == shownHint && !hintMotion->IsChanging())
        return Render(text, size, layout);
    // Words and layout are copied, as Render runs later, once the old text has faded.
    hintMotion->PlayHintChange([this, text, size, layout] { Render(text, size, layout); });
}

AssistantSizeLayout AssistantPopupView::CaptureLayout() const
{
    return {.Size = AssistantViewSize(viewSize),
            .CharacterAnchoredPosition = characterPosition,
            .CharacterSize = characterSize,
            .BubbleAnchoredPosition = bubblePosition,
            .BubbleWidth = bubbleWidth,
            .TailOffsetX = tailOffset.x(),
            .TailOffsetY = tailOffset.y()};
}

void AssistantPopupPresenter::ShowHint(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout)
{
    AssistantPopupView& view = *GetView<AssistantPopupView>();
    view.SetActive(true);
    if (IsOpen())
        return view.RenderHintChange(text, size, layout);
    // StopMotion may still apply the words of an unfinished change; after Render they would
    // replace the new ones.
    view.StopMotion();
    view.Render(text, size, layout);
    Show();
}

void AssistantPopupPresenter::PrepareHidden()
{
    Hide();
    // Ends a motion at once and brings back the rest pose, so that the next hint does not start
    // half faded.
    GetView<AssistantPopupView>()->StopMotion();
    View()->SetActive(false);
}
