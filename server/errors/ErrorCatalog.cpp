/*
 * Turns an error into a Persian sentence for the player. ToMessage tries the exact key first, then
 * the coarser code, then one general text. Texts by key may hold placeholders in braces, which
 * Interpolate fills from the error's parameters; if one stays open, the search goes on as if the
 * key had not been found. The two tables are built at their first use and only read after that, so
 * calls share them without changing anything.
 */
#include "server/errors/ErrorCatalog.h"

#include <unordered_map>

namespace {
using Table = std::unordered_map<QString, QString>;

// clang-format off
const Table& ByKey()
{
    // Built once, when the function is first called, and kept until the program ends. A row is
    // found by its whole key with exact case; the part before the dot means nothing to the lookup.
    // Give each key one row: of two equal keys the map keeps a single one without a warning.
    // Braces are kept for placeholders, as {seconds} and {currency} here, and the name must be the
    // one the error's parameters use. A brace for any other purpose would make Interpolate reject
    // the text.
    static const Table table{
        {"auth.phone_invalid", "فرمت شماره موبایل اشتباه است."},
        {"auth.otp_cooldown", "لطفا {seconds} ثانیه صبر کنید."},
        {"auth.otp_expired", "کد تأیید منقضی شده. کد جدیدی درخواست کنید."},
        {"auth.otp_incorrect", "کد وارد شده اشتباه است."},
        {"auth.otp_max_attempts", "تعداد تلاش‌های اشتباه زیاد است. کد جدیدی درخواست کنید."},
        {"auth.phone_conflict", "این شماره موبایل قبلا ثبت‌نام شده است."},
        {"auth.phone_not_registered", "این شماره موبایل ثبت‌نام نشده است."},
        {"auth.coach_name_length", "نام سرمربی باید بین 3 تا 20 کاراکتر باشد."},
        {"auth.club_name_length", "نام باشگاه باید بین 3 تا 20 کاراکتر باشد."},
        {"auth.verification_required", "تأیید شماره موبایل الزامی است."},
        {"auth.login_required", "لطفا ابتدا وارد شوید."},
        {"player.username_length", "نام کاربری باید بین 2 تا 30 کاراکتر باشد."},
        {"player.club_profile_not_found", "پروفایل باشگاه یافت نشد."},
        {"userclub.not_found", "باشگاهی یافت نشد."},
        {"userclub.squad_cap_exceeded", "تعداد بازیکنان تیم بیش از حد مجاز است."},
        {"userclub.squad_multiple_captains", "تیم فقط می‌تواند یک کاپیتان داشته باشد."},
        {"userclub.squad_captain_not_in_xi", "کاپیتان باید در ترکیب اصلی باشد."},
        {"userclub.squad_xi_missing_slot", "بازیکنان ترکیب اصلی باید جایگاه داشته باشند."},
        {"userclub.squad_slot_out_of_range", "جایگاه انتخاب‌شده نامعتبر است."},
        {"userclub.squad_duplicate_slot", "هر جایگاه فقط می‌تواند یک بازیکن داشته باشد."},
        {"userclub.squad_non_xi_has_slot", "فقط بازیکنان ترکیب اصلی می‌توانند جایگاه داشته باشند."},
        {"userclub.squad_card_not_found", "این بازیکن در تیم شما نیست."},
        {"userclub.squad_duplicate_player", "این بازیکن از قبل در تیم شما وجود داشته."},
        {"userclub.formation_not_set", "ابتدا یک آرایش تیمی انتخاب کنید."},
        {"ad.provider_not_found", "سرویس تبلیغات در دسترس نیست."},
        {"ad.unit_not_found", "واحد تبلیغاتی یافت نشد."},
        {"economy.insufficient_funds", "موجودی شما برای این خرید کافی نیست."},
        {"economy.invalid_amount", "مقدار وارد شده نامعتبر است."},
        {"economy.invalid_conversion", "این تبدیل امکان‌پذیر نیست."},
        {"economy.energy_full", "انرژی شما پر است."},
        {"progression.card_not_found", "این کارت یافت نشد."},
        {"progression.xp_at_cap", "امتیاز این کارت پر شده است."},
        {"progression.max_rank", "این کارت به بالاترین سطح رسیده است."},
        {"progression.insufficient_xp", "امتیاز کافی برای ارتقا ندارید."},
        {"condition.card_not_found", "این کارت یافت نشد."},
        {"condition.ad_limit_exceeded", "با دیدن تبلیغ فقط یک مرحله قابل انجام است."},
        {"condition.ad_not_watched", "برای دریافت این جایزه ابتدا باید تبلیغ را کامل ببینید."},
        {"shop.not_found", "این محصول یافت نشد."},
        {"shop.not_purchasable", "این محصول قابل خرید نیست."},
        {"shop.already_claimed", "این جایزه را امروز دریافت کرده‌اید."},
        {"shop.not_claimable", "این مورد قابل دریافت نیست."},
        {"shop.offer_not_active", "این پیشنهاد در حال حاضر فعال نیست."},
        {"shop.offer_already_purchased", "این پیشنهاد قبلا خریداری شده. تا تازه‌شدن آن صبر کنید."},
        {"shop.ad_not_watched", "برای دریافت این جایزه ابتدا باید تبلیغ را کامل ببینید."},
        {"packs.not_found", "این بسته یافت نشد."},
        {"packs.none_owned", "شما این بسته را ندارید."},
        {"packs.empty_pool", "در حال حاضر کارتی برای این بسته موجود نیست."},
        {"quests.not_found", "این ماموریت یافت نشد."},
        {"quests.not_completed", "این ماموریت هنوز کامل نشده است."},
        {"quests.expired", "مهلت دریافت این جایزه تمام شده است."},
        {"quests.locked", "این ماموریت هنوز باز نشده است."},
        {"daily_login.invalid_request", "اطلاعات وارد شده نادرست است."},
        {"daily_login.not_available", "مهلت دریافت این جایزه تمام شده است."},
        {"daily_login.day_locked", "این مورد قابل دریافت نیست."},
        {"daily_login.already_claimed", "این مورد قابل دریافت نیست."},
        {"daily_login.ad_not_watched", "برای دریافت این جایزه ابتدا باید تبلیغ را کامل ببینید."},
        {"assistant.hint_not_found", "این راهنما یافت نشد."},
        {"feedback.disabled", "ارسال بازخورد فعلا ممکن نیست."},
        {"lucky_box.disabled", "این مورد قابل دریافت نیست."},
        {"lucky_box.not_found", "این مورد قابل دریافت نیست."},
        {"owned_cards.cap_reached", "ظرفیت تیم شما پر است. برای بازیکن جدید، ابتدا چند بازیکن بفروشید."},
        {"owned_cards.cannot_sell_squadded", "بازیکن ترکیب اصلی قابل فروش نیست."},
        {"owned_cards.min_reached", "به حداقل تعداد بازیکنان مجاز رسیدید. نمی‌توانید بازیکن دیگری بفروشید."},
        {"owned_cards.not_found", "بازیکن یافت نشد."},
        {"trophies.not_found", "جام یافت نشد."},
        {"trophies.not_earned", "این جام را کسب نکرده‌اید."},
        {"trophies.too_many_featured", "حداکثر تعداد جام‌های منتخب پر شده است."},
        {"leagues.not_found", "لیگ یافت نشد."},
        {"leagues.locked_power", "قدرت تیم شما برای این لیگ کافی نیست."},
        {"leagues.locked_prereq", "پیش‌نیاز این لیگ را ندارید"},
        {"leagues.unavailable", "این لیگ در دسترس نیست."},
        {"leagues.already_active", "شما در حال حاضر در یک لیگ فعال هستید."},
        {"leagues.no_active", "شما در حال حاضر در هیچ لیگی نیستید."},
        {"leagues.finished", "این فصل به پایان رسیده است."},
        {"leagues.no_next_match", "مسابقهٔ بعدی وجود ندارد."},
        {"leagues.squad_incomplete", "ترکیب اصلی شما کامل نیست. باید 11 بازیکن در ترکیب باشد."},
        {"leagues.match_not_found", "این بازی یافت نشد."},
        {"leagues.invalid_substitution", "تعویض نامعتبر است."},
        {"leagues.already_claimed", "جوایز این فصل قبلا دریافت شده است."},
        {"leagues.not_finished", "این فصل هنوز به پایان نرسیده است."},
        {"leagues.xi_has_severe_injury", "یکی از بازیکنان ترکیب اصلی به‌شدت مصدوم است."},
        {"leagues.xi_has_expired_contract", "قرارداد یکی از بازیکنان ترکیب اصلی به پایان رسیده است."},
        {"leagues.xi_has_exhausted_player", "یکی از بازیکنان ترکیب اصلی بیش از حد خسته است و نمی‌تواند بازی کند."},
        {"leagues.player_suspended", "یکی از فوتبالیست‌های ترکیب اصلی محروم است و نمی‌تواند بازی کند."},
        {"leagues.insufficient_subs", "کمتر از پنج تعویضی واجد شرایط دارید."},
        {"leagues.sub_suspended", "بازیکن محروم نمی‌تواند وارد زمین شود."},
        {"leagues.sub_already_ejected", "بازیکن اخراج‌شده نمی‌تواند دوباره وارد زمین شود."},
        {"leagues.sub_replaces_ejected", "اخراج قابل جبران با تعویض نیست."},
        {"common.validation", "اطلاعات وارد شده نادرست است."},
        {"common.not_found", "اطلاعات یافت نشد."},
        {"common.unauthenticated", "دسترسی غیرمجاز. لطفا وارد شوید."},
        {"common.rate_limited", "تعداد درخواست‌ها زیاد است. کمی صبر کنید."},
        {"common.internal", "خطای داخلی سرور. لطفا دوباره تلاش کنید."},
        {"client.no_internet", "اینترنت دستگاه قطع است. اتصال خود را بررسی کنید."},
        {"client.server_unreachable", "ارتباط با سرور برقرار نشد. کمی بعد دوباره تلاش کنید."},
        {"client.ad_unavailable", "تبلیغ در دسترس نیست. لطفا بعداً دوباره تلاش کنید."},
        {"client.iap_unavailable", "خرید درون‌برنامه‌ای در دسترس نیست. لطفا بعداً دوباره تلاش کنید."},
        {"client.iap_no_response", "پاسخی از فروشگاه دریافت نشد. اگر مبلغ کسر شده باشد، خرید شما به‌زودی به‌صورت خودکار اعمال می‌شود."},
        {"client.unexpected_response", "پاسخ غیرمنتظره از سرور."},
        {"client.no_session", "لطفا ابتدا وارد شوید."},
        {"client.not_saved", "باشگاه روی این دستگاه ذخیره نمی‌شود. کمی از حافظه‌اش را خالی کن و دوباره تلاش کن."},
        {"client.guest_conflict", "کاربر تکراری یافت شد."},
        {"client.validation.phone_digits", "شماره موبایل باید فقط شامل اعداد باشد."},
        {"client.validation.phone_format", "شماره موبایل نامعتبر است."},
        {"client.insufficient_currency", "موجودی «{currency}» شما کافی نیست."},
        {"client.currency_cap_exceeded", " با این خرید، موجودی شما از سقف مجاز رد می‌شود."},
        {"client.earlier_substitution_holds", "تعویض قبلی انجام شده است. ترکیب را دوباره ببین."},
        {"client.max_substitutions_reached", "شما به حداکثر تعداد تعویض مجاز رسیده‌اید."},
        {"client.substitute_cannot_return", "بازیکنی که تعویض شده نمی‌تواند دوباره به ترکیب اصلی بازگردد."},
        {"client.sent_off_cannot_be_replaced", "اخراج قابل جبران با تعویض نیست."},
    };
    // A reference to the one table, not a copy. ToMessage calls this function twice and compares
    // an iterator from the first call with end() from the second, which is valid only within the
    // same map.
    return table;
}

// Second choice, for a key that has no row or whose text could not be filled. A code is coarser
// than a key, so its sentence names the kind of failure and not the case.
const Table& ByCode()
{
    // Texts here do not pass through Interpolate, so a placeholder would reach the player with its
    // braces. A row must make sense without parameters. Two codes may share a sentence, as
    // UNAUTHENTICATED and PERMISSION_DENIED do, so a text does not lead back to its code.
    static const Table table{
        {"VALIDATION_ERROR", "اطلاعات وارد شده نادرست است."},
        {"CONFLICT", "درخواست با اطلاعات موجود تداخل دارد."},
        {"NOT_FOUND", "اطلاعات یافت نشد."},
        {"UNAUTHENTICATED", "دسترسی غیرمجاز."},
        {"PERMISSION_DENIED", "دسترسی غیرمجاز."},
        {"RESOURCE_EXHAUSTED", "تعداد درخواست‌ها زیاد است. کمی صبر کنید."},
        {"INTERNAL", "خطای داخلی سرور. لطفا دوباره تلاش کنید."},
        {"NETWORK", "اتصال به سرور برقرار نشد. اینترنت خود را بررسی کنید."},
        {"CLIENT", "خطایی رخ داد. لطفا دوباره تلاش کنید."},
    };
    return table;
}
// clang-format on

/// Empty when a placeholder stays unfilled: half a sentence is worse than a general one.
QString Interpolate(QString text, const GameServerError::Parameters& params)
{
    // The text came by value, so the replacements leave the table's row as it is. For seconds =
    // 30, each {seconds} becomes 30; a parameter without a placeholder in the text changes
    // nothing. Values go in one after another, so a value that itself held a placeholder could be
    // filled by a later parameter of that name.
    for (const auto& [name, value] : params)
        text.replace('{' + name + '}', value);
    // One opening brace left over is enough to give up the text, whether a parameter was missing,
    // its name was spelled differently or a value brought the brace along. With no parameters,
    // client.insufficient_currency keeps {currency} and comes back empty, while a text without
    // braces passes unchanged.
    return text.contains('{') ? QString() : text;
}
}

// An example: key auth.otp_cooldown with seconds = 30 gives its row with 30 in place. The same key
// without parameters falls to the code, so RESOURCE_EXHAUSTED gives the sentence about too many
// requests. With an unknown code as well, Generic is the answer.
QString ErrorCatalog::ToMessage(const GameServerError& error)
{
    // The inner test has no else: an empty message leaves both ifs and goes on to the code below.
    // Returning without that test would hand the player a blank text.
    if (const auto found = ByKey().find(error.Key); found != ByKey().end())
        if (const QString message = Interpolate(found->second, error.Params); !message.isEmpty())
            return message;
    const auto byCode = ByCode().find(error.Code);
    // An unknown or empty code is no failure here; it ends in the general text. A new server code
    // can thus arrive before it has a row.
    return byCode == ByCode().end() ? Generic : byCode->second;
}
