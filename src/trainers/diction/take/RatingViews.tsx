/*
 * Draws the rating buttons for a card and the reply that follows a rating. RatingGroup reads the
 * state in SelfRating and sends a press to its rate function, which the retry notice also uses.
 * RatingAnswer is given the finished result and shows one of three things: the unlock, the hint,
 * or the caller's children. Neither part keeps the rating itself, so what is pressed or locked
 * follows from the props.
 */
import { type ReactNode, useEffect, useRef } from "react";
import {
  DICTION_RATING_LABELS,
  DICTION_RATINGS,
  type DictionRating,
} from "../../../api/schemas/diction";
import { DictionTileIcon } from "../../../results/DictionTileIcon";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { replayBrandIcon } from "../../../ui/brand/BrandIcon";
import { RewardBurst } from "../../../ui/brand/RewardBurst";
import { BoundText } from "../../../ui/kit/BoundText";
import { playRewardSound } from "../../../ui/sound/cues";
import type { DictionCard } from "../diction-card";
import { ratingHint } from "../diction-round";
import { RetryNotice } from "../RetryNotice";
import { TAKE_COPY } from "./take-copy";
import type { RatingResult, SelfRating } from "./use-self-rating";

/**
 * The Record type ties this table to DictionRating: a new rating without a picture and a line here
 * won't compile.
 */
const EXPLAINED: Record<DictionRating, { art: string; line: string }> = {
  clean: { art: "/diction/v11/rate-clean.webp", line: "все звуки на месте" },
  stumble: { art: "/diction/v11/rate-stumble.webp", line: "была остановка" },
  blurred: { art: "/diction/v11/rate-blur.webp", line: "звуки слились" },
};

interface RatingGroupProps {
  label: string;
  rating: SelfRating;
  isOpen: boolean;
  /** Words alone, with a moving icon, or with a picture and a second line. */
  look: "plain" | "icons" | "explained";
}

/** The three ratings, and the offer to send one again that didn't reach the server. */
export function RatingGroup({ label, rating, isOpen, look }: RatingGroupProps) {
  // The retry passes failed back to rate, so the person doesn't have to choose again.
  const { saving, failed, failure, result, rate } = rating;
  // A rating on its way comes before a stored one, so the button looks pressed before the server
  // has answered.
  const picked = saving ?? result?.rating;
  // Any pick locks the whole group, not just its own button. With saving at "clean", picked is
  // "clean" and all the buttons are disabled; with neither saving nor a result, isOpen alone
  // decides.
  const disabled = !isOpen || picked !== undefined;
  return (
    <>
      <fieldset className="sv-diction-group sv-diction-ratings" aria-label={label}>
        {DICTION_RATINGS.map((id) => (
          <RatingButton
            key={id}
            {...{ id, look, disabled }}
            isPicked={id === picked}
            onClick={() => rate(id)}
          />
        ))}
      </fieldset>
      {failed && <RetryNotice text={failure} action="Повторить" onRetry={() => rate(failed)} />}
    </>
  );
}

interface RatingButtonProps {
  id: DictionRating;
  look: RatingGroupProps["look"];
  isPicked: boolean;
  disabled: boolean;
  onClick: () => void;
}

function RatingButton({ id, look, isPicked, disabled, onClick }: RatingButtonProps) {
  // Filled only with the "icons" look; with the other two it stays null.
  const icon = useRef<HTMLSpanElement>(null);
  const { art, line } = EXPLAINED[id];
  return (
    <button
      type="button"
      aria-pressed={isPicked}
      disabled={disabled}
      onClick={() => {
        // The icon is drawn with play="none", so this press is what sets it moving.
        replayBrandIcon(icon.current);
        onClick();
      }}
    >
      {look === "icons" && <DictionTileIcon ref={icon} rating={id} size={36} play="none" />}
      {look === "explained" && <img src={resolveArtFallback(art)} width={40} height={40} alt="" />}
      <b>{DICTION_RATING_LABELS[id]}</b>
      {look === "explained" && (
        <small className="sv-goes-next">
          <BoundText text={line} />
        </small>
      )}
    </button>
  );
}

interface RatingAnswerProps {
  card: DictionCard;
  result: RatingResult;
  soundEnabled: boolean;
  unlockArt: ReactNode;
  /** Said where there is neither a reward nor a hint. */
  children: ReactNode;
}

/** What the trainer says to a rating. */
export function RatingAnswer({
  card,
  result: { rating, unlocked },
  soundEnabled,
  unlockArt,
  children,
}: RatingAnswerProps) {
  const hint = ratingHint(rating, card);

  useEffect(() => {
    // Kept in an effect so that a new render with the same values doesn't sound the reward again.
    if (unlocked) playRewardSound(soundEnabled);
  }, [unlocked, soundEnabled]);

  if (unlocked) {
    return (
      <p className="sv-notice sv-diction-take__unlock" role="status">
        <RewardBurst seed={4} />
        {unlockArt}
        {TAKE_COPY.fastOpen}
      </p>
    );
  }
  // Reached only without an unlock, which takes precedence over a hint.
  if (!hint) return children;
  return (
    <p className="sv-notice is-hue" role="status">
      {hint}
    </p>
  );
}
