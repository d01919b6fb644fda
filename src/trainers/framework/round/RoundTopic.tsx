/*
 * Draws the heading block of a round from plain strings; only the title is required.
 */
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import "./RoundTopic.css";

interface RoundTopicProps {
  /**
   * Null, undefined and an empty string all leave a part out, since each optional one is tested
   * for truth before its element is made.
   */
  eyebrow?: string | null;
  title: string;
  lead?: string | null;
  /** Picture path. */
  art?: string | null;
  hint?: string | null;
}

/** What the round is about. */
export function RoundTopic({ eyebrow, title, lead, art, hint }: RoundTopicProps) {
  // The same test on the picture path sets both the class and the image, so the two come and go
  // together.
  return (
    <div className={classNames("sv-round-topic", art && "has-art")}>
      {art && <img src={art} alt="" width={56} height={56} draggable={false} />}
      <div>
        {eyebrow && (
          <p className="sv-eyebrow">
            <BoundText text={eyebrow} />
          </p>
        )}
        <h2>
          <BoundText text={title} />
        </h2>
        {lead && (
          <p className="sv-small">
            <BoundText text={lead} />
          </p>
        )}
        {hint && (
          <p className="sv-small" data-impromptu-task-hint="round">
            <BoundText text={hint} />
          </p>
        )}
      </div>
    </div>
  );
}
