/*
 * Draws one scenario of the list, either as a button that opens it or as a plain locked block that
 * names the level it needs. ScenarioRow makes that choice from levelLock alone; both forms share
 * the cover and the line about the character. Covers are looked up by slug in a fixed set, so a
 * new picture shows only once its slug is added there.
 */
import type { ReactNode } from "react";
import type { DialogScenario } from "../../../api/schemas/dialogs";
import { hapticSelection } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { LockLabel } from "../../levels/LockLabel";
import { CharacterFace } from "../pieces";
import "./ScenarioRow.css";

/** The scenarios that have a picture. */
const COVERS = new Set(
  `influence-only-today influence-just-a-minute influence-bank-call influence-wait-till-spring
  influence-raw-idea influence-name-your-salary influence-estimate-grew influence-chat-blame
  influence-friday-deadline influence-discount-or-leave influence-neighbour-parking
  influence-sign-by-tonight relations-cleaning-turns relations-family-dinner
  relations-forgotten-evening relations-friend-secret relations-guest-two-weeks relations-late-again
  relations-lend-till-payday relations-renovation-their-way relations-trip-out-of-budget
  relations-week-of-silence relations-weekends-at-parents relations-purchase-without-asking
  relations-lets-start-over relations-parents-loan`.split(/\s+/),
);

/**
 * A slug outside the set renders nothing, which avoids a request for an image not listed. The alt
 * text is empty because the title beside it already names the talk.
 */
const DialogScenarioCover = ({ slug }: { slug: string }) =>
  COVERS.has(slug) ? (
    <img
      className="sv-talk-cover"
      src={`/trainers/dialogs/${slug}.webp`}
      alt=""
      width={72}
      height={48}
      loading="lazy"
      draggable={false}
    />
  ) : null;

interface ScenarioRowProps {
  scenario: DialogScenario;
  onOpen: () => void;
  /** The level that opens it, while it is locked. */
  levelLock?: number | null;
  /** A picture of the matter, in place of the character's initial. */
  hasCover?: boolean;
  /** Beside what the talk is for. */
  extra?: ReactNode;
  /** The one that was begun, and is the way on. */
  isBegun?: boolean;
}

export function ScenarioRow({
  scenario,
  onOpen,
  levelLock = null,
  hasCover,
  extra,
  isBegun,
}: ScenarioRowProps) {
  const { slug, title, modeTitle } = scenario;
  // Both a missing levelLock and null mean open; any number locks, even 0. This returns before the
  // button is built, so a locked row has no click handler and ignores onOpen, extra and isBegun.
  if (levelLock !== null)
    return <LevelLockedScenarioRow scenario={scenario} minLevel={levelLock} />;
  // The cover replaces the face by hasCover, not by whether a picture exists: with hasCover set
  // and an unlisted slug, the row has neither.
  return (
    <button
      type="button"
      className={classNames("sv-talk", hasCover && "sv-talk--cover", isBegun && "is-begun")}
      data-scenario={slug}
      onClick={() => {
        hapticSelection();
        onOpen();
      }}
    >
      {hasCover ? (
        <DialogScenarioCover slug={slug} />
      ) : (
        <CharacterFace name={scenario.character.name} />
      )}
      <span className="sv-talk__text">
        <b>
          <BoundText text={title} />
        </b>
        <Character scenario={scenario} />
        <span className="sv-talk__aim">
          {modeTitle}
          {extra}
        </span>
      </span>
      <Icon name="chevron" size={15} />
    </button>
  );
}

interface LockedProps {
  scenario: DialogScenario;
  minLevel: number;
}

/**
 * The cover is asked for without regard to hasCover, so a locked row has a picture even in a list
 * whose open rows show faces.
 */
const LevelLockedScenarioRow = ({ scenario, minLevel }: LockedProps) => (
  <div
    className="sv-talk sv-talk--cover is-locked"
    data-scenario={scenario.slug}
    data-level-lock={minLevel}
  >
    <DialogScenarioCover slug={scenario.slug} />
    <span className="sv-talk__text">
      <b>
        <BoundText text={scenario.title} />
      </b>
      <Character scenario={scenario} />
      <small>{scenario.modeTitle}</small>
      <LockLabel className="sv-talk__lock" minLevel={minLevel} tier size={13} />
    </span>
  </div>
);

/**
 * The role is lowercased because it follows the name and a comma in one phrase. The hidden dot
 * separates this phrase from the text after it when the row is read aloud.
 */
const Character = ({ scenario: { character } }: { scenario: DialogScenario }) => (
  <small>
    {character.name}, <span className="sv-keep">{character.role.toLowerCase()}</span>
    <span className="sv-sr-only"> · </span>
  </small>
);
