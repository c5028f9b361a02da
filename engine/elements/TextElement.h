#pragma once

#include "engine/elements/Element.h"

/// A text. Names come from outside, so markup is drawn only where the template asks for it: <b>, <s>, <color=#RRGGBB>,
/// <size=61> in units and <size=62%> of its own size, each closed by its name.
class TextElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text READ Text WRITE SetText NOTIFY textChanged)
    Q_PROPERTY(bool markup MEMBER markup NOTIFY textChanged)
    Q_PROPERTY(int size MEMBER size NOTIFY textChanged)
    Q_PROPERTY(QString shownText READ ShownText NOTIFY textChanged)
    Q_PROPERTY(bool hasSizes READ HasSizes NOTIFY textChanged)
    Q_PROPERTY(QColor color READ Color WRITE SetColor NOTIFY colorChanged)
public:
    explicit TextElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    QString Text() const { return text; }
    void SetText(const QString& value);
    QColor Color() const { return color; }
    void SetColor(const QColor& value);

Q_SIGNALS:
    void textChanged();
    void colorChanged();

private:
    QString ShownText() const;
    /// The quick way to draw markup knows no sizes.
    bool HasSizes() const { return markup && text.contains(QLatin1String("<size=")); }

    QString text;
    int size = 40;
    bool markup = false;
    QColor color = Qt::white;
};
