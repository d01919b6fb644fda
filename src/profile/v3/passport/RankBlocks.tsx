/*
 * Draws two rank cards, one for the speaker rank and one for the XP rank, each with its own
 * loading placeholder. The speaker card gets a ready value or the word "loading" and leaves the
 * decision to hide it to its caller, while the XP card takes its data and a loading flag apart and
 * can render nothing. Both end in a progress bar, but one counts level points up to a maximum and
 * the other a percentage up to 100.
 */
import type { Gamification } from "../../../api/account/profile";
import { BoundText } from "../../../ui/kit/BoundText";
import { ProgressBar } from "../../../ui/kit/ProgressBar";
import { SkeletonBar, SkeletonBlock } from "../../../ui/skeleton/pieces";
import { LoadingBlock } from "../../blocks/LoadingBlock";
import { rankProgressPercent } from "../../data/figures";
import { SpeakerRankArt } from "./SpeakerRankArt";
import { type SpeakerRank, speakerRankLine } from "./speaker-rank";
import "../../../ui/patterns/Stage.css";

const EYEBROW = "Уровень оратора";

export function SpeakerRankBlock({ value }: { value: SpeakerRank | "loading" }) {
  if (value === "loading") {
    return (
      <LoadingBlock label="Загружаем уровень оратора">
        <span className="sv-speaker-rank__top is-loading">
          <span className="sv-skel-col">
            <SkeletonBar width="70%" height={26} />
            <SkeletonBar width="90%" />
          </span>
          <SkeletonBlock width={72} height={72} radius={36} />
        </span>
      </LoadingBlock>
    );
  }
  const { total, maxTotal, rank } = value;
  // Goes into the bar's text alone, since the bar itself gets the raw total and maximum. A total
  // of 12 out of 40 reads "12 из 40, 30%".
  const percent = Math.round((total / maxTotal) * 100);
  return (
    <div className="sv-speaker-rank" data-step={rank.step}>
      <div className="sv-speaker-rank__top">
        <span className="sv-stage sv-stage-dark sv-stage-side" />
        <div>
          <p className="sv-eyebrow">{EYEBROW}</p>
          <h2 className="sv-title">{rank.title}</h2>
          <p className="sv-small">
            <BoundText text={speakerRankLine(value)} />
          </p>
        </div>
        <SpeakerRankArt value={value} size={72} />
      </div>
      <ProgressBar
        name={EYEBROW}
        value={total}
        max={maxTotal}
        valueText={`${total} из ${maxTotal}, ${percent}%`}
      />
    </div>
  );
}

export function XpRankBlock({
  gamification,
  loading,
}: {
  gamification: Gamification | null;
  loading: boolean;
}) {
  // Data wins over the flag, so a card already on screen stays while loading is true. With neither
  // data nor loading the result is false, which React renders as nothing.
  if (!gamification) {
    return (
      loading && (
        <LoadingBlock label="Загружаем ранг">
          <span className="sv-xp-rank">
            <SkeletonBar />
          </span>
        </LoadingBlock>
      )
    );
  }
  const { totalXp, rank, nextRank, xpToNextRank } = gamification;
  // Without a next rank the line says the top is reached. A missing distance is shown as 0 XP.
  const way = nextRank ? `до «${nextRank.title}» ещё ${xpToNextRank ?? 0} XP` : "верхний ранг";
  return (
    <div className="sv-xp-rank">
      <p className="sv-eyebrow">Ранг</p>
      <h2 className="sv-heading">{rank.title}</h2>
      <p className="sv-small">
        {totalXp} XP · {way}
      </p>
      <ProgressBar
        name="Прогресс до следующего ранга"
        value={rankProgressPercent(gamification)}
        max={100}
      />
    </div>
  );
}
