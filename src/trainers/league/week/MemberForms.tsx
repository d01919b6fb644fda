/*
 * Holds what one member can do about another: hide them from the group or report them. Both
 * actions need the row's ref and draw nothing without it. MemberActions hides by itself but only
 * passes on the wish to report; ReportForm sends the report, and ReportFields holds the reason and
 * comment until then. The caller decides where to go next through onHidden, onReport and onDone.
 */
import { type FormEvent, useId, useState } from "react";
import { LEAGUE_REPORT_MAX } from "../../../api/text-limits";
import { useAction } from "../../../core/session/use-action";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import {
  hideLeagueMember,
  type LeagueReportReason,
  type LeagueRow,
  reportLeagueMember,
} from "../league-api";
import { formatPoints, LEAGUE_REPORT_REASONS, LEAGUE_SAFETY_COPY } from "../league-copy";
import { LEAGUE_COPY } from "./copy";
import "../../../ui/patterns/Field.css";
import "./LeagueForms.css";

interface MemberActionsProps {
  token: string;
  row: LeagueRow;
  onHidden: () => void;
  onReport: () => void;
}

/** For another person of the group: to see them no more, or to tell the team. */
export function MemberActions({ token, row, onHidden, onReport }: MemberActionsProps) {
  const { ref, rank, points } = row;
  // onHidden comes after the awaited request, so a failed one never reaches it: the person stays
  // on this page and sees the error under the buttons.
  const [hiding, hide] = useAction(token, async (sameSession) => {
    if (!ref) return;
    sameSession(await hideLeagueMember(token, { ref }));
    onHidden();
  });
  // Stands after useAction because hooks must run in the same order on every render. The check
  // inside the action is still needed, as this one doesn't narrow ref there.
  if (!ref) return null;
  return (
    <div className="sv-league-form">
      <p>{`${LEAGUE_COPY.place(rank)} · ${formatPoints(points)}`}</p>
      <Button
        variant="secondary"
        full
        loading={hiding.stage === "running"}
        onClick={() => void hide()}
      >
        {LEAGUE_SAFETY_COPY.hide}
      </Button>
      <p className="sv-small">
        <BoundText text={LEAGUE_SAFETY_COPY.hideNote} />
      </p>
      <Button variant="ghost" full onClick={onReport}>
        {LEAGUE_SAFETY_COPY.report}
      </Button>
      {hiding.stage === "failed" && <ErrorNotice text={LEAGUE_COPY.saveFailed} />}
    </div>
  );
}

interface ReportFieldsProps {
  legend: string;
  isSending: boolean;
  error: string | null;
  onSend: (reason: LeagueReportReason, comment: string | null) => void;
}

/** What is wrong with somebody, and a few words about it. */
export function ReportFields({ legend, isSending, error, onSend }: ReportFieldsProps) {
  // Serves the textarea with its label and also the name of the radio group. Two forms on one page
  // therefore don't share a choice.
  const id = useId();
  // One reason is chosen from the start, so the form can't be sent without any.
  const [reason, setReason] = useState<LeagueReportReason>("nickname");
  const [comment, setComment] = useState("");

  function submit(event: FormEvent) {
    // Keeps the browser from submitting the form itself and loading the page anew.
    event.preventDefault();
    // A comment of spaces alone trims to nothing and goes out as null, so the receiver sees "no
    // comment" in one form only.
    onSend(reason, comment.trim() || null);
  }

  return (
    <form className="sv-league-form" onSubmit={submit}>
      <Choices legend={legend}>
        {LEAGUE_REPORT_REASONS.map((one) => (
          <Choice
            key={one.id}
            type="radio"
            name={`${id}reason`}
            label={one.label}
            checked={one.id === reason}
            onChange={() => setReason(one.id)}
          />
        ))}
      </Choices>
      <div className="sv-field">
        <label className="sv-field-label" htmlFor={id}>
          {LEAGUE_SAFETY_COPY.reportComment}
        </label>
        <textarea
          id={id}
          className="sv-input"
          rows={3}
          maxLength={LEAGUE_REPORT_MAX}
          value={comment}
          onChange={({ target }) => setComment(target.value)}
        />
      </div>
      {error && <ErrorNotice text={error} />}
      <Button type="submit" size="lg" full loading={isSending}>
        {LEAGUE_SAFETY_COPY.reportSend}
      </Button>
    </form>
  );
}

export function ReportForm({
  token,
  row,
  onDone,
}: {
  token: string;
  row: LeagueRow;
  onDone: () => void;
}) {
  const { ref } = row;
  // The first argument, the session check, goes unused: nothing is read from the answer, and
  // success shows through the stage alone.
  const [sending, send] = useAction(
    token,
    async (_, reason: LeagueReportReason, comment: string | null) => {
      if (ref) await reportLeagueMember(token, { ref }, reason, comment);
    },
  );
  if (!ref) return null;
  // The thanks replace the form, so the same report can't be sent twice from it.
  if (sending.stage === "ready") {
    return (
      <div className="sv-league-form" role="status">
        <p>
          <strong>{LEAGUE_SAFETY_COPY.reported}</strong>
        </p>
        <p>
          <BoundText text={LEAGUE_SAFETY_COPY.reportSupport} />
        </p>
        <Button variant="secondary" full onClick={onDone}>
          {LEAGUE_SAFETY_COPY.done}
        </Button>
      </div>
    );
  }
  // The fields stay mounted while sending and after a failure, so the reason and the typed comment
  // are still there for another try.
  return (
    <ReportFields
      legend={row.nickname}
      isSending={sending.stage === "running"}
      error={sending.stage === "failed" ? LEAGUE_COPY.saveFailed : null}
      onSend={send}
    />
  );
}
