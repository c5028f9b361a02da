#include "engine/elements/Element.h"

void VisualElement::SetActive(bool value)
{
    if (active == value)
        return;
    active = value;
    setVisible(IsShown());
    Q_EMIT activeChanged();
}

void GroupElement::SetBlocksInput(bool value)
{
    if (blocksInput == value)
        return;
    blocksInput = value;
    setAcceptedMouseButtons(value ? Qt::AllButtons : Qt::NoButton);
    Q_EMIT blocksInputChanged();
}

void GroupElement::mousePressEvent(QMouseEvent* event)
{
    event->setAccepted(blocksInput);
}

void GroupElement::wheelEvent(QWheelEvent* event)
{
    event->setAccepted(blocksInput);
}
