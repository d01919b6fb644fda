/*
 * Draws what people see when a start ended without a sign-in. The boot state's error and its
 * expired flag, together with where the page runs, settle whether another try makes sense; that
 * one value then picks the wording, the presence of the first button and the weight of the second.
 * The bot button takes another path: it drops the stored session and leaves the page. The bug
 * report and the daily cap lie over the page and are drawn from the first time one of them is
 * wanted.
 */
import { useState } from "react";
import { buildVersionString } from "../../core/app-version";
import { botHandle, botLink } from "../../core/bot-link";
import { readTelegramInitData } from "../../core/host/kind";
import { isOutsideTelegramBrowser } from "../../core/host/plain-browser";
import { clearStoredSession } from "../../core/session/sign-in";
import { SIGN_IN_EXPIRED_TITLE, signInExpiredHint } from "../../core/session/sign-in-refused";
import { SplashScreen } from "../../ui/boot/SplashScreen";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { lateScreen } from "../../ui/lazy/late-screen";
import { useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { runBoot } from "./run-boot";
import "./BootErrorPage.css";

const BootErrorSheets = lateScreen(() => import("./BootErrorSheets"), "BootErrorSheets");

/** Why nobody could be signed in, and what helps. */
export function BootErrorPage({ onRetry }: { onRetry?: () => void }) {
  const root = useRoot();
  const { error, loginExpired } = useFields(root.boot);
  const { bugScreen, dailyCap } = useFields(root.sheets);
  const [wasSheetOpened, setSheetOpened] = useState(false);
  // Set while rendering, so React draws again at once with the new value; the check on the flag
  // itself keeps this from looping. It never goes back to false: the sheets stay mounted after
  // they close, and a later opening finds them there.
  if (!wasSheetOpened && (bugScreen !== null || dailyCap)) setSheetOpened(true);
  // What the messenger has refused once, it refuses again. A browser waits for the site alone.
  const canRetry = !loginExpired && (readTelegramInitData() !== "" || isOutsideTelegramBrowser());
  const { title, lead } = explain({ error, loginExpired, canRetry });

  return (
    <>
      <SplashScreen role="alert" daylight title={title} lead={<FailureText text={lead} />}>
        {canRetry && (
          <Button size="lg" full onClick={onRetry ?? (() => void runBoot(root))}>
            Попробовать снова
          </Button>
        )}
        <Button
          size="lg"
          full
          variant={canRetry ? "secondary" : "primary"}
          onClick={() => signInThroughBot(root)}
        >
          Обновить вход через бота
        </Button>
        <Button
          size="lg"
          full
          variant="secondary"
          onClick={() => root.sheets.set({ bugScreen: "boot" })}
        >
          Сообщить об ошибке
        </Button>
        <p className="boot-error__version">
          {[buildVersionString(), error].filter(Boolean).join(" · ")}
        </p>
      </SplashScreen>
      {wasSheetOpened && <BootErrorSheets />}
    </>
  );
}

interface Failure {
  error: string | null;
  loginExpired: boolean;
  canRetry: boolean;
}

/**
 * The order decides. An expired login comes first, and a possible retry comes before the look at
 * the error, so "NO_INIT_DATA" in a plain browser still gets the text about the connection.
 * Without a retry, "NO_INIT_DATA" gets its own text, and every other error, null included, ends at
 * the last one.
 */
function explain({ error, loginExpired, canRetry }: Failure) {
  const bot = `@${botHandle}`;
  if (loginExpired) {
    return { title: SIGN_IN_EXPIRED_TITLE, lead: signInExpiredHint(bot) };
  }
  if (canRetry) {
    return {
      title: "Не удалось подтвердить вход",
      lead: `Проверьте соединение и попробуйте снова. Если открыли из чата — нажмите «Попробовать снова» или откройте через бота ${bot}.`,
    };
  }
  if (error === "NO_INIT_DATA") {
    return {
      title: "Telegram ещё не передал данные входа",
      lead: `Данные Telegram не успели загрузиться. Закройте приложение и откройте снова через кнопку в ${bot} или Menu Button «Открыть Sanvel».`,
    };
  }
  return {
    title: "Откройте Sanvel в Telegram",
    lead: `Сеанс Telegram не обновился. Перейдите в ${bot} и нажмите там «Открыть Sanvel» — бот создаст новый безопасный вход.`,
  };
}

/** The bot answers with a new way in. Whoever takes it comes back to their own texts. */
function signInThroughBot(root: Root) {
  // Done before leaving, since nothing after the navigation is sure to run.
  clearStoredSession("boot.renewal");
  const link = botLink("reauth");
  const { webApp } = root.boot.get();
  try {
    // Returning here keeps the page where it is. The plain navigation below is reached only if the
    // messenger has no such method or the call throws.
    if (webApp?.openTelegramLink) return webApp.openTelegramLink(link);
  } catch {
    // Then as any other page.
  }
  window.location.assign(link);
}
