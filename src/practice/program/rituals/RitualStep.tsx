/*
 * Shows one ritual in a sheet, with its art, title, points and buttons, and swaps that sheet for
 * the share sheet while an award is being shared. The chosen award and the sharing flag live in
 * the component, above both sheets, so the choice survives the swap. Sound and haptics run from an
 * effect that remembers, outside the component, which rituals it has already played. The parent
 * learns only that the user wants to go on.
 */
import { useEffect, useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import { AchievementReveal } from "../../../ui/brand/AchievementReveal";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { isWithheldBrandIcon } from "../../../ui/brand/icons";
import { RewardBurst } from "../../../ui/brand/RewardBurst";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import { Sheet } from "../../../ui/sheet/Sheet";
import { playLandSound, playRewardSound } from "../../../ui/sound/cues";
import { hasNewRank, type ProgressRitual } from "../../../ui/state/practice/rewards";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { brandIconsEnabled } from "../../../ui/switches/switches";
import { RITUAL_COPY, rankOf, ritualSubtitle, ritualTitle, ritualXpLine } from "./ritual-copy";
import "../../../ui/patterns/Filters.css";
import "../../../ui/patterns/Stage.css";
import "./RitualStep.css";

interface RitualStepProps {
  ritual: ProgressRitual;
  showXp: boolean;
  /**
   * Runs both when the sheet is closed and when the main button is pressed, so dismissing counts
   * as continuing.
   */
  onContinue: () => void;
}

/** One celebration: an award, a new rank, or a step that was done. */
export function RitualStep({ ritual, showXp, onContinue }: RitualStepProps) {
  const { achievementsUnlocked: awards, totalXp } = ritual;
  // Stays undefined until the user picks an award. The arrival class on the award art depends on
  // that, so it is left off once a choice has been made.
  const [chosenCode, setChosenCode] = useState<string>();
  const [isSharing, setSharing] = useState(false);
  // Has to stay above the early return for sharing, since React needs the same hooks on each
  // render.
  useApplause(ritual);

  // Falls back to the first award while nothing is chosen or the chosen code is not in this
  // ritual. With no awards it is undefined, and the sharing parts are left out.
  const award = awards.find(({ code }) => code === chosenCode) ?? awards[0];
  const isPromoted = hasNewRank(ritual);
  // A headline alone is enough for the celebrating look, though it brings neither a reward burst
  // nor the reward sound.
  const isCelebrating = isPromoted || award !== undefined || Boolean(ritual.headline);
  const xpLine = ritualXpLine(ritual, showXp);

  // The share sheet replaces the ritual sheet instead of lying over it. Closing it clears the flag
  // only, which brings the ritual back without calling onContinue.
  if (award && isSharing) {
    const { code: id, title } = award;
    const item = { kind: "achievement", id, title } as const;
    return <SocialShareSheet item={item} onClose={() => setSharing(false)} />;
  }

  // The choice of awards appears from two upwards; a single one needs only the share button. The
  // art is keyed by the award's code, so picking another mounts it afresh. When points are hidden,
  // the award's line gets 0 for them, which leaves the bare title.
  return (
    <Sheet
      open
      title={ritualTitle(ritual, showXp)}
      onClose={onContinue}
      className={`sv-ritual sv-ritual--${isCelebrating ? "celebrating" : "compact"}`}
      footer={
        <div className="sv-ritual__actions">
          {awards.length > 1 && (
            <fieldset className="sv-filters" aria-label={RITUAL_COPY.toShare}>
              {awards.map(({ code, title }) => (
                <button
                  key={code}
                  type="button"
                  className="sv-filter"
                  aria-pressed={code === award?.code}
                  onClick={() => setChosenCode(code)}
                >
                  {title}
                </button>
              ))}
            </fieldset>
          )}
          {award && (
            <Button variant="secondary" full onClick={() => setSharing(true)}>
              {RITUAL_COPY.share}
            </Button>
          )}
          <Button size="lg" full onClick={onContinue}>
            {RITUAL_COPY.goOn}
          </Button>
        </div>
      }
    >
      <div className="sv-ritual__stage sv-stage sv-stage-dark">
        {award ? (
          <div
            className={classNames("sv-ritual__art", !chosenCode && "is-arriving")}
            key={award.code}
          >
            <AchievementReveal code={award.code} unlocked />
            <RewardBurst seed={award.code.length} />
          </div>
        ) : (
          <div className="sv-ritual__art is-arriving">
            <RitualMark isPromoted={isPromoted} />
            {isPromoted && <RewardBurst seed={totalXp} />}
          </div>
        )}
      </div>
      {award && (
        <>
          <p className="sv-eyebrow">{RITUAL_COPY.opened}</p>
          <h3 aria-live="polite">
            <BoundText text={RITUAL_COPY.award(award.title, showXp ? award.xpAwarded : 0)} />
          </h3>
        </>
      )}
      {isPromoted && <p>{RITUAL_COPY.rankReached(rankOf(ritual))}</p>}
      {xpLine && <p className="sv-ritual__xp">{xpLine}</p>}
      <p className="sv-ritual__subtitle">
        <BoundText text={ritualSubtitle(ritual, showXp)} />
      </p>
    </Sheet>
  );
}

/**
 * Stands in for the art when there is no award. The plain check is the fallback when brand icons
 * are switched off or this particular one is withheld.
 */
function RitualMark({ isPromoted }: { isPromoted: boolean }) {
  const [id, size] = isPromoted ? (["new-level", 120] as const) : (["passed-stamp", 96] as const);
  if (brandIconsEnabled() && !isWithheldBrandIcon(id)) return <BrandIcon id={id} size={size} />;
  return (
    <span className="sv-ritual__check">
      <Icon name="check" size={28} />
    </span>
  );
}

/**
 * Kept at module level so that it outlasts an unmount. It goes by object identity: an equal copy
 * of a ritual would be applauded again. Being weak, it does not keep finished rituals in memory.
 */
const applauded = new WeakSet<ProgressRitual>();

/** Felt and heard once, however often the sheet comes back from sharing. */
function useApplause(ritual: ProgressRitual): void {
  useEffect(() => {
    if (applauded.has(ritual)) return;
    // Marked before anything plays, so another run of the effect with the same object stops at the
    // check above.
    applauded.add(ritual);
    // Looks at the rank and the awards themselves and ignores a level set on the ritual.
    const isBig = hasNewRank(ritual) || ritual.achievementsUnlocked.length > 0;
    const playCue = isBig ? playRewardSound : playLandSound;
    hapticNotify("success");
    // The sound setting is read at the moment of playing. It governs the cue only; the haptic
    // above does not consult it.
    playCue(readTrainerPrefs().soundEnabled);
  }, [ritual]);
}
