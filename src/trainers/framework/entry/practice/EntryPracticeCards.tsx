/*
 * Shows the practice catalog as sections of cards and decides what a press on a card does. Presses
 * from all sections arrive at one `press` handler, which explains a lock, selects a card, or opens
 * it. The note and the selected id are kept at the top, so there is one of each for the whole
 * catalog. A selected card gets a confirmation button under its own section, and that button opens
 * the group.
 */
import { useEffect, useId, useRef, useState } from "react";
import { hapticNotify, hapticSelection } from "../../../../core/bridge/haptics";
import { motionReduced } from "../../../../core/device/motion";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { preloadImage } from "../../../../ui/brand/load-ahead";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Button } from "../../../../ui/kit/Button";
import { LockLabel } from "../../../levels/LockLabel";
import { LOCK_LATER } from "../../../levels/locks";
import { LockNote } from "../parts/LockNote";
import { lockedNote } from "../parts/lock-note";
import { ShareBar } from "../parts/ShareBar";
import type { EntryPracticeGroup, EntryPracticeSection, EntryPracticeSpec } from "../props";
import "../parts/EntryCard.css";
import "./EntryPracticeCards.css";

interface EntryPracticeCardsProps {
  practice: EntryPracticeSpec;
  /** Shows the items of a group. */
  onOpenGroup: (groupId: string) => void;
}

/** All that can be practised, as cards to leaf through. */
export function EntryPracticeCards({ practice, onOpenGroup }: EntryPracticeCardsProps) {
  const [note, setNote] = useState<string | null>(null);
  // Held as an id, not an object, so the selection survives when the owner passes freshly built
  // groups.
  const [pickedId, setPickedId] = useState<string | null>(null);

  function press(group: EntryPracticeGroup) {
    // Locked cards are marked with `aria-disabled` and not `disabled`, so their presses still
    // arrive here and can be explained.
    if (group.locked) {
      const hint = group.lockHint ? `. ${group.lockHint}` : "";
      // A `lockText` of "A" with a `lockHint` of "B" reads "A. B". Without a `lockText` the note
      // names the card, since it stands apart from it.
      setNote((group.lockText ?? lockedNote(group.label)) + hint);
      hapticNotify("warning");
      return;
    }
    setNote(null);
    hapticSelection();
    // The order matters: a group with both `pick` and `items` is selected first and opened on
    // confirmation. An empty `items` list still counts as having items; only an absent one goes
    // straight to `onOpen` with a null item.
    if (group.pick) setPickedId(group.id);
    else if (group.items) onOpenGroup(group.id);
    else practice.onOpen(group.id, null);
  }

  return (
    <div className="sv-entry-catalog">
      <LockNote text={note} />
      {practice.sections.map((section, index) => (
        <Section
          // biome-ignore lint/suspicious/noArrayIndexKey: sections may lack a title, and keep their order
          key={index}
          section={section}
          pickedId={pickedId}
          onPress={press}
          onConfirm={onOpenGroup}
        />
      ))}
    </div>
  );
}

interface SectionProps {
  section: EntryPracticeSection;
  pickedId: string | null;
  onPress: (group: EntryPracticeGroup) => void;
  onConfirm: (groupId: string) => void;
}

function Section({ section: { title, groups }, pickedId, onPress, onConfirm }: SectionProps) {
  const titleId = useId();
  // Sections without the selected id find nothing and show no confirmation. Group ids must
  // therefore be unique across sections, or two cards would look selected.
  const picked = groups.find(({ id, pick }) => pick && id === pickedId);
  return (
    <section aria-labelledby={title && titleId}>
      {title && (
        <h2 id={titleId} className="sv-heading">
          {title}
        </h2>
      )}
      <div className="sv-entry-cards">
        {groups.map((group) => (
          <Card
            key={group.id}
            group={group}
            isPicked={group === picked}
            onPress={() => onPress(group)}
          />
        ))}
      </div>
      {picked?.pick && (
        <Confirmation
          key={picked.id}
          action={picked.pick.action}
          label={picked.label}
          onConfirm={() => onConfirm(picked.id)}
        />
      )}
    </section>
  );
}

function Card({
  group,
  isPicked,
  onPress,
}: {
  group: EntryPracticeGroup;
  isPicked: boolean;
  onPress: () => void;
}) {
  const { label, line, art, artLarge, badge, share, locked, lockText = LOCK_LATER, pick } = group;
  /** The topic's page shows it next: it is on its way before the finger is up. */
  const loadLarge = () => {
    // Locked cards load nothing ahead, as a press on them doesn't open a topic.
    if (!locked && artLarge) preloadImage(resolveArtFallback(artLarge));
  };
  // `aria-pressed` is left out for cards without `pick`, which don't act as toggles. A `line`
  // equal to the lock text is dropped on a locked card, so the same words don't show twice.
  return (
    <button
      type="button"
      className="sv-entry-card"
      aria-pressed={pick && isPicked}
      aria-disabled={locked || undefined}
      onPointerDown={loadLarge}
      onClick={() => {
        // Repeated here for keyboard presses, which come without a pointer event.
        loadLarge();
        onPress();
      }}
    >
      <span className="sv-entry-card__picture">
        {art ? (
          <img
            src={resolveArtFallback(art)}
            alt=""
            width={192}
            height={120}
            loading="lazy"
            draggable={false}
          />
        ) : (
          <span aria-hidden="true">{monogramOf(label)}</span>
        )}
        {locked ? <LockLabel text={lockText} iconOnly size={14} /> : badge && <em>{badge}</em>}
        {isPicked && <Icon name="check" size={18} />}
      </span>
      <b>
        <BoundText text={label} />
      </b>
      {locked && <small aria-hidden="true">{lockText}</small>}
      {line && !(locked && line === lockText) && <small>{line}</small>}
      {share !== undefined && <ShareBar share={share} />}
    </button>
  );
}

/** Comes into view with its card, ready to be pressed. */
function Confirmation({
  action,
  label,
  onConfirm,
}: {
  action: string;
  label: string;
  onConfirm: () => void;
}) {
  // The owner keys this block by group id, so another selection mounts a new one and the effect
  // runs again.
  const block = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const behavior = motionReduced() ? "instant" : "smooth";
    block.current?.scrollIntoView({ block: "nearest", behavior });
    // `preventScroll` leaves the movement to the line above; a plain focus could jump and spoil
    // the smooth scroll.
    block.current?.querySelector("button")?.focus({ preventScroll: true });
  }, []);
  return (
    <div ref={block} className="sv-entry-catalog__confirm">
      <Button full onClick={onConfirm}>
        {action}
      </Button>
      <p className="sv-small">{label}</p>
    </div>
  );
}

/**
 * Takes the first letter or digit and skips punctuation: "«кафе»" gives "К". A label with neither
 * gives undefined, and the picture stays blank.
 */
const monogramOf = (label: string) => label.match(/[\p{L}\p{N}]/u)?.[0].toUpperCase();
