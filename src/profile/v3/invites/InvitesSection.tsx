/*
 * Shows the layer where a user invites friends: progress loaded from the API, a button that shares
 * the referral link, and a sheet with the rules. Each ready answer is passed up to the parent,
 * either as a summary or as the news that invites are disabled. The body follows the state of the
 * answer, while the share button stays usable whatever that state is. Inside the phone app,
 * sharing goes through the host; elsewhere it goes through the share link helper.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { fetchInvites, type InvitesResult } from "../../../api/account/profile";
import type { InvitesSummary } from "../../../api/schemas/invites";
import { getHost } from "../../../core/host/host";
import { useNews } from "../../../core/news";
import { useAction } from "../../../core/session/use-action";
import { useAnswer } from "../../../core/session/use-answer";
import { track } from "../../../core/telemetry/queue";
import { Button } from "../../../ui/kit/Button";
import { FailureText } from "../../../ui/kit/FailureText";
import { shareLink } from "../../../ui/share/share-channels";
import { referralShareUrl } from "../../../ui/share/share-links";
import { Sheet } from "../../../ui/sheet/Sheet";
import { SHARE_HINTS } from "../../blocks/ReferralShare";
import { usePassingLine } from "../../blocks/use-passing-line";
import { ProfileLayer } from "../ProfileLayer";
import { InvitesSkeleton, InvitesView } from "./InvitesView";
import { INVITES_COPY, invitesRules } from "./invites-copy";

/**
 * In milliseconds, for the line that tells how the sharing went.
 */
const HINT_MS = 4000;

interface InvitesSectionProps {
  accessToken: string;
  referralCode: string;
  /** In the phone app. */
  shell: boolean;
  onBack: () => void;
  /**
   * Called for every new ready result, not just the first, so the parent can keep its own copy
   * current.
   */
  onSummary: (summary: InvitesSummary) => void;
  /**
   * Called instead of onSummary when the answer says that invites are disabled. The layer does not
   * close itself, so leaving it is up to the parent.
   */
  onDisabled: () => void;
}

/** Open while it is rendered; every opening loads anew. */
export function InvitesSection({
  accessToken,
  referralCode,
  shell,
  onBack,
  onSummary,
  onDisabled,
}: InvitesSectionProps) {
  const platform = shell ? "native" : "telegram";
  const [answer, askAgain] = useAnswer(
    accessToken,
    "invites",
    () => fetchInvites(accessToken),
    useNews(),
  );
  const [showsRules, setShowsRules] = useState(false);
  const [hint, showHint] = usePassingLine(HINT_MS);

  const result = answer.stage === "ready" ? answer.data : null;
  // Limits the opening event to one for each mount. It is a ref because changing it must not cause
  // a render.
  const wasCounted = useRef(false);
  // An effect event sees the latest callbacks and platform, so the effect below can depend on
  // result alone. With the callbacks as dependencies, a parent that passes new functions on each
  // render would be told the same summary again and again.
  const tell = useEffectEvent((heard: InvitesResult) => {
    if (heard.kind === "disabled") return onDisabled();
    onSummary(heard.summary);
    // The parent has been told by now; only the telemetry below is held back on later results.
    if (wasCounted.current) return;
    wasCounted.current = true;
    track("invite_section_open", {
      from: "profile",
      counted: String(heard.summary.counted),
      platform,
    });
  });
  useEffect(() => {
    if (result) tell(result);
  }, [result]);

  const [sharing, share] = useAction(accessToken, async () => {
    // Clears the line of the previous attempt, so an old outcome is not read as the answer to this
    // press.
    showHint(null);
    const method = shell ? "native_sheet" : "share_url";
    track("invite_share_tap", { method });
    const url = referralShareUrl(referralCode);
    const text = INVITES_COPY.shareText;
    const sending = shell ? getHost().share(url, text) : shareLink({ url, text });
    // A rejected share becomes the outcome "failed", so the code below runs on and the user gets a
    // hint for that case as well.
    const outcome = await sending.catch(() => "failed" as const);
    // Telemetry counts an invite as sent only for these two outcomes. Any other still gets its
    // hint, but no event.
    if (outcome === "shared" || outcome === "copied")
      track("invite_share_sent", { method, result: outcome });
    showHint(SHARE_HINTS[outcome]);
  });

  function openRules() {
    track("invite_rules_open");
    setShowsRules(true);
  }
  const closeRules = () => setShowsRules(false);

  // A disabled answer is ready but has no summary, so it falls through to the skeleton, which
  // stays until the parent reacts to onDisabled. The error card is left for a failed load alone.
  function body() {
    if (result?.kind === "ready")
      return <InvitesView summary={result.summary} onRules={openRules} />;
    if (answer.stage !== "failed") return <InvitesSkeleton />;
    return (
      <div className="sv-card sv-profile-stack">
        <p role="alert">
          <FailureText text={INVITES_COPY.loadFailed} />
        </p>
        <Button variant="secondary" onClick={askAgain}>
          {INVITES_COPY.retry}
        </Button>
      </div>
    );
  }

  return (
    <ProfileLayer
      title={INVITES_COPY.sectionTitle}
      onBack={onBack}
      data-invites-platform={platform}
      action={
        <>
          {hint && <p role="status">{hint}</p>}
          <Button size="lg" full loading={sharing.stage === "running"} onClick={share}>
            {INVITES_COPY.button}
          </Button>
        </>
      }
    >
      {body()}
      <Sheet
        open={showsRules}
        title={INVITES_COPY.rules}
        onClose={closeRules}
        footer={
          <Button size="lg" full onClick={closeRules}>
            {INVITES_COPY.rulesOk}
          </Button>
        }
      >
        <ol className="sv-invite-rules">
          {invitesRules(shell).map((rule) => (
            <li key={rule}>{rule}</li>
          ))}
        </ol>
      </Sheet>
    </ProfileLayer>
  );
}
