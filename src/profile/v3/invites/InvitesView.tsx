/*
 * Draws the invite progress from a summary, and a skeleton of the same layout for the time before
 * there is one. The summary supplies three things: the counted number fills the ring, the list of
 * friends fills the slots, and the reward flag adds a card on top and replaces the hint. The view
 * holds no state and loads nothing; a press on the rules link goes to the caller. Slots and
 * skeleton are built from one constant list, so the layout keeps its number of places when data
 * arrives.
 */
import { FRIENDS_FOR_BADGE, type InvitesSummary } from "../../../api/schemas/invites";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { RingArc } from "../../../ui/kit/RingArc";
import { SkeletonBar, SkeletonBlock } from "../../../ui/skeleton/pieces";
import { LoadingBlock } from "../../blocks/LoadingBlock";
import { INVITES_COPY, invitesHint } from "./invites-copy";
import "./InvitesView.css";

/**
 * Place numbers counted from 0, so a goal of 3 gives 0, 1, 2. They serve as index into friends and
 * as React keys, which is fine since places never move.
 */
const SLOTS = Array.from({ length: FRIENDS_FOR_BADGE }, (_, slot) => slot);

export function InvitesView({
  summary,
  onRules,
}: {
  summary: InvitesSummary;
  onRules: () => void;
}) {
  // counted and friends are separate: the ring trusts the number in the summary and does not count
  // the friends with state "counted".
  const { counted, friends, reward } = summary;
  return (
    <>
      {reward && (
        <section className="sv-card sv-card-main sv-invites__line">
          <img src="/achievements/mascot-v1/referral_3.webp" alt="" width={96} height={96} />
          <div>
            <h2 className="sv-heading">{INVITES_COPY.rewardTitle}</h2>
            <p className="sv-small">{INVITES_COPY.rewardBody}</p>
          </div>
        </section>
      )}
      <section className="sv-card sv-invites">
        <h2 className="sv-heading">
          <BoundText text={INVITES_COPY.cardTitle} />
        </h2>
        <div className="sv-invites__line">
          <InviteRing counted={counted} />
          <div>
            <p>
              <b>
                {counted} из {FRIENDS_FOR_BADGE}
              </b>{" "}
              засчитано
            </p>
            <p className="sv-small">
              <BoundText text={reward ? INVITES_COPY.rewardHint : invitesHint(friends)} />
            </p>
          </div>
        </div>
        <InviteSlots friends={friends} />
        <button type="button" className="sv-link" aria-haspopup="dialog" onClick={onRules}>
          {INVITES_COPY.rules}
        </button>
      </section>
    </>
  );
}

/**
 * Expects counted to lie between 0 and FRIENDS_FOR_BADGE, as neither the arc nor the aria value is
 * clamped here. With a goal of 3, a count of 2 fills two thirds of the arc, and the "is-good"
 * class comes at exactly 3.
 */
const InviteRing = ({ counted }: { counted: number }) => (
  <div
    className={classNames("sv-ring", counted === FRIENDS_FOR_BADGE && "is-good")}
    role="progressbar"
    aria-label={`Засчитано ${counted} из ${FRIENDS_FOR_BADGE}`}
    aria-valuemin={0}
    aria-valuemax={FRIENDS_FOR_BADGE}
    aria-valuenow={counted}
  >
    <RingArc size={64} radius={27} width={6} share={counted / FRIENDS_FOR_BADGE} />
    <b>{counted}</b>
  </div>
);

/**
 * Friends take the places in the order of the list. With a goal of 3, the states day1 and counted
 * give "День 1 из 2", "Засчитан" and "Ждём". Friends beyond the last place are not drawn.
 */
const InviteSlots = ({ friends }: Pick<InvitesSummary, "friends">) => (
  <ul className="sv-invites__slots" aria-label="Приглашённые друзья">
    {SLOTS.map((slot) => {
      // A place without a friend reads undefined and becomes "empty", which is also a key of the
      // slot captions, so each place gets a caption.
      const state = friends[slot]?.state ?? "empty";
      return (
        <li key={slot} data-state={state}>
          <span>
            {state !== "empty" && (
              <img src="/menu/profile-idle.webp" alt="" width={40} height={40} />
            )}
            {state === "counted" && <Icon name="check" size={20} />}
          </span>
          {INVITES_COPY.slot[state]}
        </li>
      );
    })}
  </ul>
);

/**
 * The sizes follow the real view: a 64 block with radius 32 is a circle as large as the ring, so
 * the content shifts less when it replaces the skeleton.
 */
export const InvitesSkeleton = () => (
  <LoadingBlock label="Загружаем">
    <span className="sv-card sv-invites">
      <SkeletonBar width="80%" height={24} />
      <span className="sv-invites__line">
        <SkeletonBlock width={64} height={64} radius={32} />
        <SkeletonBar width="40%" />
      </span>
      <span className="sv-invites__slots">
        {SLOTS.map((slot) => (
          <SkeletonBlock key={slot} width={60} height={60} radius={30} />
        ))}
      </span>
    </span>
  </LoadingBlock>
);
