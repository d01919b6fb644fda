import { trainerArtSources } from "../../../ui/brand/art-sources";
import type { DictionCard } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { DICTION_MODE_TEXTS } from "../diction-modes";

export function GuideArt({ isPart = false, size }: { isPart?: boolean; size: number }) {
  const path = isPart ? "/diction/guide-part" : "/diction/guide-whole";
  return <img {...trainerArtSources(path)} width={size} height={size} alt="" />;
}

/** Above a card that is read step by step. */
export const GuideHead = ({
  isPart,
  status,
  size = 64,
}: {
  isPart: boolean;
  status: string;
  size?: number;
}) => (
  <div className="sv-diction-guide">
    <GuideArt isPart={isPart} size={size} />
    <div>
      <p className="sv-small" role="status">
        {status}
      </p>
      <h2 className="sv-heading">{isPart ? DICTION_COPY.sayPart : DICTION_COPY.sayWhole}</h2>
    </div>
  </div>
);

/** What to listen for: the card's own cue, or that of its mode. */
export const cardAdvice = ({ dictionCue, mode }: DictionCard) =>
  dictionCue ?? DICTION_MODE_TEXTS[mode].help;
