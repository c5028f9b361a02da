#pragma once

#include "engine/elements/TextElement.h"
#include "foundation/images/ImageLoadHandle.h"

/// A club over a match: crest, name, goals, and the point of the score's plate that wears its colour.
class TeamHeader : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, scoreText)
    ELEMENT(ImageElement, logoImage)
    ELEMENT(ImageElement, arrowImage)
public:
    void SetName(const QString& value);
    void SetScore(int value);
    void SetLogo(const QString& url, const QString& category, const QString& fallback);
    void SetArrowColor(const QColor& value) { arrowImage->SetTint(value); }
    void CancelImageLoads() { pictures.CancelAll(); }

private:
    ImageLoadHandleSet pictures;
};
