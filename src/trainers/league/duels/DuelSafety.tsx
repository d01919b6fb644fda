/*
 * Lets a person hide or report their opponent, as a small machine of four stages. Each request
 * goes through one shared action, which is told beforehand which stage follows success and which
 * follows failure. While it runs, `isBusy` blocks the buttons and the form.
 */
import { useState } from "react";
import { useAction } from "../../../core/session/use-action";
import { BoundText } from "../../../ui/kit/BoundText";
import {
  hideLeagueMember,
  type LeagueReportReason,
  reportLeagueMember,
  unhideDuelMember,
} from "../league-api";
import { LEAGUE_SAFETY_COPY } from "../league-copy";
import { ReportFields } from "../week/MemberForms";
import { DUEL_COPY } from "./duel-copy";

/**
 * Only a message carries text, so the union makes it impossible to show a message without one.
 */
type Stage = { kind: "plain" | "report" | "hidden" } | { kind: "message"; text: string };

const message = (...sentences: string[]): Stage => ({ kind: "message", text: sentences.join(" ") });
const FAILED = message(DUEL_COPY.loadFailed);

/** To see the other person no more, or to tell the team about them. */
export function DuelSafety({ token, duelId }: { token: string; duelId: string }) {
  const [stage, setStage] = useState<Stage>({ kind: "plain" });
  // `next` and `otherwise` are chosen by the caller, so this action needs to know nothing about
  // hiding or reporting.
  const [running, run] = useAction(
    token,
    async (sameSession, work: () => Promise<void>, next: Stage, otherwise: Stage) => {
      try {
        // The stage changes only after the server has answered and sameSession has let the result
        // through.
        sameSession(await work());
        setStage(next);
      } catch (error) {
        // An error that means the session is over changes nothing here, since the failure would
        // concern an account that is no longer shown.
        if (!sameSession.isOver(error)) setStage(otherwise);
      }
    },
  );
  const isBusy = running.stage === "running";

  const hide = () => run(() => hideLeagueMember(token, { duelId }), { kind: "hidden" }, FAILED);
  // If this fails the person is still hidden, so the stage goes back to "hidden" and the button
  // can be pressed again.
  const unhide = () =>
    run(() => unhideDuelMember(token, duelId), message(DUEL_COPY.unhidden), { kind: "hidden" });
  // A failure replaces the form with a message, so the chosen reason and the comment are not kept.
  const report = (reason: LeagueReportReason, comment: string | null) =>
    run(
      () => reportLeagueMember(token, { duelId }, reason, comment),
      message(LEAGUE_SAFETY_COPY.reported, LEAGUE_SAFETY_COPY.reportSupport),
      FAILED,
    );

  // An end stage: it offers no button, and the choices return only when the component is mounted
  // anew.
  if (stage.kind === "message") {
    return (
      <p className="sv-duel-safety__note" role="status">
        <BoundText text={stage.text} />
      </p>
    );
  }
  if (stage.kind === "report") {
    return (
      <ReportFields
        legend={LEAGUE_SAFETY_COPY.reportTitle}
        isSending={isBusy}
        error={null}
        onSend={report}
      />
    );
  }
  if (stage.kind === "hidden") {
    return (
      <div className="sv-duel-safety__note" role="status">
        <BoundText text={`${LEAGUE_SAFETY_COPY.hidden} ${LEAGUE_SAFETY_COPY.hideNote}`} />{" "}
        <button type="button" className="sv-link" disabled={isBusy} onClick={() => void unhide()}>
          {DUEL_COPY.unhide}
        </button>
      </div>
    );
  }
  return (
    <div className="sv-duel-safety">
      <button type="button" className="sv-link" disabled={isBusy} onClick={() => void hide()}>
        {DUEL_COPY.hide}
      </button>
      <button
        type="button"
        className="sv-link"
        disabled={isBusy}
        onClick={() => setStage({ kind: "report" })}
      >
        {DUEL_COPY.report}
      </button>
    </div>
  );
}
