/*
 * Puts a club's name, score and crest into its elements, passing over a missing name or score
 * label, and loads the crest through `pictures`, so that CancelImageLoads can reach it.
 */
#include "ui/match/widgets/TeamHeader.h"

void TeamHeader::SetName(const QString& value)
{
    if (nameText)
        nameText->SetText(value);
}

void TeamHeader::SetScore(int value)
{
    if (scoreText)
        scoreText->SetText(QString::number(value));
}

void TeamHeader::SetLogo(const QString& url, const QString& category, const QString& fallback)
{
    Forget(pictures.Load(logoImage, url, category, fallback));
}
