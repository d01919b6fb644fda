/*
 * Tells people that their version is too old and leads them to a newer one. The words depend on
 * the shell and on the address the server's refusal left in the state, and the button opens that
 * address outside the app. Without an address there is no button.
 */
import { SITE_ANDROID_URL } from "../../api/start/client-update";
import type { ClientUpgradeRequiredState } from "../../core/api/client-header";
import { PRODUCT_DOMAIN } from "../../core/domains";
import { getHost } from "../../core/host/host";
import { isAndroidShell } from "../../core/host/kind";
import { SplashScreen } from "../../ui/boot/SplashScreen";
import { Button } from "../../ui/kit/Button";

/** The server no longer speaks with this version, so there is nothing else to show. */
export function UpgradeRequiredScreen({ upgrade }: { upgrade: ClientUpgradeRequiredState }) {
  const { storeUrl, minVersion } = upgrade;
  const { lead, button } = wordsFor(storeUrl);
  return (
    <SplashScreen role="alert" title="Нужно обновить Sanvel" lead={lead}>
      {storeUrl && (
        <Button full size="lg" variant="gold" onClick={() => getHost().openExternal(storeUrl)}>
          {button}
        </Button>
      )}
      {minVersion && <p className="splash-screen__lead">{`Минимальная версия: ${minVersion}`}</p>}
    </SplashScreen>
  );
}

/**
 * Outside the Android shell the words name the App Store. On Android, only the site's own address
 * gets the words about downloading and installing over the old version; another address, or null,
 * gets those about a store. With null the lead therefore stands alone, since the screen draws no
 * button.
 */
function wordsFor(storeUrl: string | null) {
  const closed = "Эта версия уже не работает с нашим сервером.";
  if (!isAndroidShell()) {
    const lead = `${closed} Обновите Sanvel в App Store и откройте снова.`;
    return { lead, button: "Открыть App Store" };
  }
  if (storeUrl !== SITE_ANDROID_URL) {
    const lead = `${closed} Обновите Sanvel в магазине приложений и откройте снова.`;
    return { lead, button: "Открыть магазин приложений" };
  }
  const lead = `${closed} Скачайте новую версию Sanvel на ${PRODUCT_DOMAIN}, установите её поверх этой и откройте снова.`;
  return { lead, button: "Скачать новую версию" };
}
