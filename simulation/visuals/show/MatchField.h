#pragma once

#include "simulation/visuals/MatchFieldViewer.h"
#include "simulation/visuals/show/PitchElement.h"

/// The pitch of a half as it stands on a page: the match that is played there, and its picture.
class MatchFieldItem : public VisualElement, public MatchFieldViewer
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(PitchElement, pitch)
public:
    explicit MatchFieldItem(QQuickItem* parent = nullptr);

    void SetActive(bool active) override { VisualElement::SetActive(active); }

protected:
    void OnCreated() override;

private:
    Subscription drawing;
};
