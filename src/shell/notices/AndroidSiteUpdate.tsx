/*
 * Shows a notice with a download button while siteUpdateOffer names a version that the person has
 * not put off. The component loads the shell's info, reads the put-off version from storage and
 * works out the offer anew on each render.
 */
import { useEffect, useState } from "react";
import { SITE_ANDROID_URL, siteUpdateOffer } from "../../api/start/client-update";
import { loadNativeShellInfo, type NativeShellInfo } from "../../core/host/shell-info";
import { tellNativeShell } from "../../core/host/shell-plugin";
import { readStoredText, writeStoredText } from "../../core/storage";
import "../../ui/patterns/Notice.css";

const ANDROID_SITE_UPDATE_COPY = {
  line: "Доступна новая версия Sanvel.",
  download: "Скачать",
  later: "Позже",
};
/**
 * Holds the version that was put off, not a mere yes, so a different one is offered again.
 */
const ANDROID_SITE_UPDATE_DISMISSED_KEY = "sanvel.android-site-update.dismissed.v1";

interface SiteUpdateFlag {
  flagOn: boolean;
  /** What the server sent with the switch "android_site_update_v1". */
  config: unknown;
}

/** The newer version, unless it was put off. */
export function androidSiteUpdateOffer({
  info,
  dismissed,
  ...flag
}: SiteUpdateFlag & {
  info: Pick<NativeShellInfo, "platform" | "store" | "appVersion"> | null;
  dismissed: string | null;
}): string | null {
  // Until the shell's info has loaded this is null, and nothing is offered.
  const offer = info && siteUpdateOffer({ ...info, ...flag });
  // With "1.4" put off, an offer of "1.4" gives null, while "1.5" is shown.
  return offer === dismissed ? null : offer;
}

/** Offers a newer app to those who have it from the site, since no store updates it for them. */
export function AndroidSiteUpdate({ flagOn, config }: SiteUpdateFlag) {
  const [info, setInfo] = useState<NativeShellInfo | null>(null);
  // Passed as a function, so storage is read at mount and not on each render.
  const [dismissed, setDismissed] = useState(() =>
    readStoredText(ANDROID_SITE_UPDATE_DISMISSED_KEY),
  );
  useEffect(() => {
    if (flagOn) void loadNativeShellInfo().then(setInfo);
  }, [flagOn]);

  const offer = androidSiteUpdateOffer({ info, flagOn, config, dismissed });
  if (!offer) return null;

  function putOff() {
    // The stored value keeps the notice away at the next start; the state hides it now.
    writeStoredText(ANDROID_SITE_UPDATE_DISMISSED_KEY, offer);
    setDismissed(offer);
  }
  return (
    <div className="sv-notice app-frame__notice" role="status" data-update={offer}>
      <span>{ANDROID_SITE_UPDATE_COPY.line}</span>
      <button
        type="button"
        onClick={() => void tellNativeShell("openExternal", { url: SITE_ANDROID_URL })}
      >
        {ANDROID_SITE_UPDATE_COPY.download}
      </button>
      <button type="button" onClick={putOff}>
        {ANDROID_SITE_UPDATE_COPY.later}
      </button>
    </div>
  );
}
