/*
 * Shows the screen of a talk whose run was stopped for safety: a heading, a message, phone links
 * to people who can help, and the ways onward. It holds no state; the parent owns the run and the
 * resuming flag and answers through onResume and onBack. The header's ref lets the heading take
 * focus once the screen is there.
 */
import { useEffect, useRef } from "react";
import type { DialogRun } from "../../../api/schemas/dialogs";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { DIALOGS_COPY } from "../dialogs-copy";
import { resumeLabelOf, telHref } from "../model/conversation";
import { DialogViewHeader, type DialogViewProps } from "../pieces";

const COPY = DIALOGS_COPY.stop;

interface SafetyStopViewProps extends DialogViewProps {
  run: DialogRun;
  resuming: boolean;
  onResume: () => void;
}

/** The talk has touched something real: who can help comes before everything else. */
export function SafetyStopView({ run, resuming, onResume, ...back }: SafetyStopViewProps) {
  const heading = useRef<HTMLHeadingElement>(null);
  // Runs once, on mount, so later renders, such as when resuming turns true, don't pull focus back
  // to the heading. Without preventScroll the browser could scroll to it.
  useEffect(() => heading.current?.focus({ preventScroll: true }), []);
  // An empty label leaves the resume button out, and the way to the list remains.
  const resumeLabel = resumeLabelOf(run);
  // A run without safety data still renders: no alert, and an empty list instead of a map over
  // undefined.
  const { message, contacts = [] } = run.safety ?? {};

  return (
    <DetailFrame
      action={
        <>
          {resumeLabel && (
            <Button full size="lg" variant="secondary" loading={resuming} onClick={onResume}>
              {resumeLabel}
            </Button>
          )}
          <Button full variant="ghost" onClick={back.onBack}>
            {COPY.toList}
          </Button>
        </>
      }
    >
      <DialogViewHeader title={COPY.title} headingRef={heading} {...back} />
      {message && <p role="alert">{message}</p>}
      <ul className="sv-rows">
        {contacts.map(({ label, phone }) => (
          <li key={`${label} ${phone}`}>
            <a className="sv-row sv-row-tappable sv-talk-phone" href={telHref(phone)}>
              <span className="sv-row-icon sv-row-icon-primary">
                <Icon name="phone" size={19} />
              </span>
              <span className="sv-row-text">
                <small>{label}</small>
                <b>{phone}</b>
              </span>
            </a>
          </li>
        ))}
      </ul>
    </DetailFrame>
  );
}
