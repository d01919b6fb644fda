/*
 * Offers a referral link to share and tells briefly how it went. A press runs the share action,
 * its outcome picks the hint, and a link that was shared or copied is then reported to the server
 * for XP. The same component serves as a small secondary button or, with `isMain`, as the
 * full-width action of a sheet.
 */
import { reportShareXp } from "../../api/late";
import { useAction } from "../../core/session/use-action";
import { trainerArtSources } from "../../ui/brand/art-sources";
import { Button } from "../../ui/kit/Button";
import { shareLink } from "../../ui/share/share-channels";
import { referralShareUrl } from "../../ui/share/share-links";
import { useBrandIcons } from "../../ui/switches/switches";
import { usePassingLine } from "./use-passing-line";

const REFERRAL_COPY = {
  xp: "Пригласите друга — оба получите немного XP после его первой практики.",
  shareText:
    "Я занимаюсь речью в Sanvel — каждый день одна короткая практика под цель, без спешки и давления.",
};

/** What is said after a link was shared; nothing where the person has seen it go. */
export const SHARE_HINTS = {
  copied: "Ссылка скопирована",
  failed: "Не удалось поделиться",
  shared: null,
  cancelled: null,
};

const HINT_MS = 2800;

interface ReferralShareProps {
  accessToken: string;
  code: string;
  /** The one action of a sheet. */
  isMain?: boolean;
}

export function ReferralShare({ accessToken, code, isMain = false }: ReferralShareProps) {
  const [hint, showHint] = usePassingLine(HINT_MS);
  const hasArt = useBrandIcons();
  // `shareLink` has to settle first, because its outcome decides both the hint and the report.
  const [, share] = useAction(accessToken, async (sameSession) => {
    const outcome = sameSession(
      await shareLink({ url: referralShareUrl(code), text: REFERRAL_COPY.shareText }),
    );
    // Comes before the report, so the hint doesn't wait for the server or depend on its answer.
    // Each outcome is a key of `SHARE_HINTS`; "cancelled" gives `null`.
    showHint(SHARE_HINTS[outcome]);
    // Cancelled and failed attempts are not reported, since no link left the app.
    if (outcome === "shared" || outcome === "copied") await reportShareXp(accessToken);
  });
  // With the brand icons off this is `false`, which is turned into `undefined` for `iconSlot`
  // below, leaving the button with the named icon alone. The small variant uses neither.
  const art = hasArt && (
    <img {...trainerArtSources("/profile/rows/share")} alt="" width={20} height={20} />
  );

  return (
    <div className="sv-profile-stack">
      <p className="sv-small">{REFERRAL_COPY.xp}</p>
      <Button
        {...(isMain
          ? { full: true, icon: "share", iconSlot: art || undefined }
          : { variant: "secondary", size: "sm" })}
        onClick={share}
      >
        Поделиться ссылкой
      </Button>
      {hint && (
        <p className="sv-profile-fine is-centred" role="status">
          {hint}
        </p>
      )}
    </div>
  );
}
