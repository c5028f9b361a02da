#pragma once

#include "engine/elements/ImageElement.h"

/// Put into a picture, it shades it from top to bottom.
///
///     Icon { name: "trophy"; UIVerticalGradient { topColor: Theme.gold; bottomColor: Theme.goldDeep } }
class UIVerticalGradient : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor topColor MEMBER top NOTIFY changed)
    Q_PROPERTY(QColor bottomColor MEMBER bottom NOTIFY changed)
public:
    explicit UIVerticalGradient(QQuickItem* parent = nullptr);

    /// Multiplies every row of the picture by the colour of its height.
    void ModifyPicture(QImage& picture) const;

Q_SIGNALS:
    void changed();

protected:
    void OnCreated() override { Apply(); }

private:
    void Apply();

    QColor top = Qt::white;
    QColor bottom = Qt::white;
};
