/*
 * Shows somebody outside the league what it is, and lets them join with one tick and one button.
 * The member's status and the eligibility blocks put the visitor in one of three states: excluded,
 * locked for want of practice days, or free to join. That state decides which card, checkbox and
 * buttons appear. A successful join hands the new view to the parent, while a failure either stays
 * here as a text or, when the feature is off, goes to the parent too.
 */
import { useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import { isIosShell } from "../../../core/host/kind";
import { useAction } from "../../../core/session/use-action";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { Choice } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { isFeatureOff, joinLeague, type LeagueView } from "../league-api";
import { LEAGUE_COPY, LEAGUE_JOIN_COPY } from "./copy";
import { joinErrorText } from "./LeagueForms";
import { DaysLeft } from "./LeaguePieces";
import { LEAGUE_V11_COPY } from "./week-copy";
import "./LeagueEntry.css";

const { entry: COPY } = LEAGUE_V11_COPY;

interface LeagueEntryProps {
  view: LeagueView;
  token: string;
  duels: boolean;
  /** The bar of the screen, and what stands before the entry. */
  bar: React.ReactNode;
  children?: React.ReactNode;
  onRules: () => void;
  onNotNow: () => void;
  onJoined: (view: LeagueView) => void;
  onFeatureOff: () => void;
}

/** What the league is, for everybody who isn't in it. */
export function LeagueEntry({
  view: { member, eligibility, documents },
  token,
  duels,
  bar,
  children,
  ...on
}: LeagueEntryProps) {
  // Exclusion comes first: somebody excluded who also lacks practice days sees only the card about
  // the exclusion.
  const isExcluded = member?.status === "excluded";
  // `blocks` may be missing, and the comparison with true turns that into false. Other blocks
  // don't lock the entry; they come back as an error text if the server refuses the join.
  const isLocked = !isExcluded && eligibility.blocks?.includes("practice_days") === true;
  const isOpen = !isExcluded && !isLocked;
  const [isAdult, setAdult] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const [joining, join] = useAction(token, async (sameSession) => {
    setError(null);
    try {
      // There is no name field here, so the nickname goes as null. `adult` can be a constant
      // because the button stays disabled until the box is ticked.
      const body = { acceptRules: true, adult: true, nickname: null } as const;
      // The answer passes through `sameSession` before the parent gets it, so a view that belongs
      // to an ended session isn't handed on.
      on.onJoined(sameSession(await joinLeague(token, body)));
    } catch (error) {
      // An ended session is no failure of the form: no haptic, no text, and the parent isn't told.
      if (sameSession.isOver(error)) return;
      hapticNotify("warning");
      // With the feature off, trying again here is of no use, so the parent decides what to show
      // instead.
      if (isFeatureOff(error)) on.onFeatureOff();
      else setError(joinErrorText(error));
    }
  });

  // The rule about duels is added at the end, and only where duels are on.
  const rules = [...COPY.rules, ...(duels ? [COPY.duelsRule] : [])];
  return (
    <DetailFrame
      className="sv-league-entry"
      bar={bar}
      action={
        <>
          {isOpen && (
            <Button
              size="lg"
              full
              disabled={!isAdult}
              loading={joining.stage === "running"}
              onClick={() => void join()}
            >
              {COPY.join}
            </Button>
          )}
          <button type="button" className="sv-link" onClick={on.onNotNow}>
            {isOpen ? COPY.notNow : COPY.ok}
          </button>
        </>
      }
    >
      {children}
      <img
        className="sv-league-entry__shield sv-goes-first"
        src="/league/shield.webp"
        alt=""
        width={120}
        height={120}
      />
      <h2>{COPY.heading}</h2>
      <ul>
        {rules.map(([lead, text]) => (
          <li key={lead}>
            <Icon name="check" size={20} />
            <span>
              <b>{lead}</b> <BoundText text={text} />
            </span>
          </li>
        ))}
      </ul>
      <p>
        <BoundText text={COPY.privacy} />
      </p>
      {isIosShell() && <p>{LEAGUE_JOIN_COPY.apple}</p>}
      <button type="button" className="sv-link" onClick={on.onRules}>
        {COPY.rulesLink(documents?.rules?.documentVersion ?? "")}
      </button>
      {isExcluded && (
        <Card>
          <BoundText text={LEAGUE_COPY.excluded} />
        </Card>
      )}
      {isLocked && (
        <Card className="sv-league-entry__days">
          <DaysLeft eligibility={eligibility} />
        </Card>
      )}
      {isOpen && (
        <div className="sv-rows">
          <Choice
            type="checkbox"
            label={COPY.adult}
            checked={isAdult}
            onChange={() => {
              // A change of the tick also clears the last error, which spoke of an earlier
              // attempt.
              setAdult(!isAdult);
              setError(null);
            }}
          />
        </div>
      )}
      {error && <ErrorNotice text={error} />}
    </DetailFrame>
  );
}
