#pragma once

#include "ui/packs/walkout/stage/AwaitedPicture.h"

/// The stadium in the dark: four beams, phones glowing in the stands, and coloured air in the middle. It is reckoned
/// point by point, with a little grain, since so dark a gradient would show rings otherwise.
class WalkoutGround : public AwaitedPicture
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor air MEMBER air NOTIFY lightChanged)
    Q_PROPERTY(QColor beams MEMBER beams NOTIFY lightChanged)
    Q_PROPERTY(QList<QColor> phones MEMBER phones NOTIFY lightChanged)
public:
    explicit WalkoutGround(QQuickItem* parent = nullptr);

Q_SIGNALS:
    void lightChanged();

protected:
    bool IsEmpty() const override { return false; }
    std::function<QImage()> Drawing(QSize place) const override;
    QString DrawingKey(QSize place) const override;

private:
    QColor air = Qt::black;
    QColor beams = Qt::white;
    QList<QColor> phones;
};
