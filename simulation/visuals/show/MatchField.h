#pragma once

#include "simulation/visuals/MatchFieldViewer.h"
#include "simulation/visuals/show/PitchElement.h"

/// The pitch of a half as it stands on a page: the match that is played there, and its picture.
class MatchFieldItem : public VisualElement, public MatchFieldViewer
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool visualizeZones MEMBER visualizeZones NOTIFY visualizeZonesChanged)
    ELEMENT(PitchElement, pitch)
public:
    explicit MatchFieldItem(QQuickItem* parent = nullptr);

    Q_INVOKABLE QRectF ZoneOnScreen(int zone) const;
    Q_INVOKABLE QString ZoneName(int zone) const;

    void SetActive(bool active) override { VisualElement::SetActive(active); }

Q_SIGNALS:
    void visualizeZonesChanged();

protected:
    void OnCreated() override;

private:
    bool visualizeZones = false;
    Subscription drawing;
};
