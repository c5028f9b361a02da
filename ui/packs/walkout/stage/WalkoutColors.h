/*
 * Turns the tier of a show into its set of colours, for QML to bind to. SetTier is the input: it
 * stores the tier and emits the one signal, upon which the bindings ask the getters again, and
 * these choose through Pick. The two question colours are static and do not depend on the tier.
 */
#pragma once

#include <QColor>
#include <QObject>
#include <QQmlEngine>

/// The light of a show. Violet asks the question, whoever is in the pack; the card's own colours are the answer.
class WalkoutColors : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Tier tier READ CurrentTier WRITE SetTier NOTIFY changed)
    Q_PROPERTY(QString name READ Name NOTIFY changed)
    Q_PROPERTY(QColor question READ Question CONSTANT)
    Q_PROPERTY(QColor questionVeil READ QuestionVeil CONSTANT)
    Q_PROPERTY(QColor halo READ Halo NOTIFY changed)
    Q_PROPERTY(QColor circuit READ Circuit NOTIFY changed)
    Q_PROPERTY(QColor core READ Core NOTIFY changed)
    Q_PROPERTY(QColor haze READ Haze NOTIFY changed)
    Q_PROPERTY(QColor strand READ Strand NOTIFY changed)
    Q_PROPERTY(QColor second READ Second NOTIFY changed)
    Q_PROPERTY(QColor veil READ Veil NOTIFY changed)
public:
    enum class Tier
    {
        Gold, // also a duplicate, which has no tier
        Silver,
        Bronze
    };
    Q_ENUM(Tier)

    using QObject::QObject;

    Tier CurrentTier() const { return tier; }
    // The signal goes out even when the tier is the same as before, so the bindings are worked out
    // again on each call.
    void SetTier(Tier value)
    {
        tier = value;
        Q_EMIT changed();
    }
    /// As drawings are called.
    QString Name() const
    {
        return QString::fromLatin1(tier == Tier::Gold ? "gold" : tier == Tier::Silver ? "silver" : "bronze");
    }
    // QColor takes such a number as opaque, whatever its top byte holds, so none of the colours
    // here spells out an alpha.
    static QColor Question() { return QColor(0x9E80FF); }
    static QColor QuestionVeil() { return QColor(0x231450); }
    QColor Halo() const { return Pick(0xFFB86B, 0xB8E0FF, 0xFF8F5C); }
    QColor Circuit() const { return Pick(0xFF9438, 0x66B8FF, 0xFF6B33); }
    QColor Core() const { return Pick(0xFFF2D9, 0xF0FAFF, 0xFFEBD6); }
    QColor Haze() const { return Pick(0xFFB84D, 0x8CC7FF, 0xFF8047); }
    QColor Strand() const { return Pick(0xFFBD52, 0x99D1FF, 0xFF8F57); }
    QColor Second() const { return Pick(0x996BFF, 0x5C80FF, 0xD94D6B); }
    QColor Veil() const { return Pick(0x2E1C12, 0x0C2250, 0x38141E); }

Q_SIGNALS:
    void changed();

private:
    // For Silver, Halo gets its second number, 0xB8E0FF. What is neither Gold nor Silver falls to
    // the last one, as it does in Name.
    QColor Pick(QRgb gold, QRgb silver, QRgb bronze) const
    {
        return QColor(tier == Tier::Gold ? gold : tier == Tier::Silver ? silver : bronze);
    }
    Tier tier = Tier::Gold;
};
