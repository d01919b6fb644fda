import { type KeyboardEvent, memo, type SyntheticEvent, useMemo } from "react";
import { classNames } from "../../../ui/class-names";
import { FollowWords } from "../follow/FollowPieces";
import type { FollowView } from "../follow/follower";
import { buildTextView, type PrompterTextView, type ViewPiece } from "../texts/text-views";

/** Makes a button of an element that has to hold a text. */
export function pressable(onPress: () => void) {
  function press(event: SyntheticEvent) {
    event.preventDefault();
    event.stopPropagation();
    onPress();
  }
  return {
    role: "button",
    tabIndex: 0,
    onClick: press,
    onKeyDown(event: KeyboardEvent) {
      if (event.key === "Enter" || event.key === " ") press(event);
    },
  };
}

interface PrompterTextProps {
  paragraphs: string[];
  view: PrompterTextView;
  active: number;
  followed: FollowView | null;
  onSkip: () => void;
}

export function PrompterText({ paragraphs, view, active, followed, onSkip }: PrompterTextProps) {
  const pieces = useMemo(
    () => (view === "full" ? null : buildTextView(paragraphs, view)),
    [paragraphs, view],
  );
  return paragraphs.map((text, index) => (
    <Paragraph
      // biome-ignore lint/suspicious/noArrayIndexKey: the paragraphs never change their order
      key={index}
      text={text}
      pieces={pieces?.[index]}
      mark={index === active ? "is-active" : followed && index < active ? "is-read" : undefined}
      said={index === active ? followed?.said : undefined}
      onSkip={index === active && followed?.stalled ? onSkip : undefined}
    />
  ));
}

interface ParagraphProps {
  text: string;
  pieces?: ViewPiece[];
  mark?: string;
  /** While the voice is followed through it. */
  said?: number;
  /** While the reader is stuck in it. */
  onSkip?: () => void;
}

const Paragraph = memo(function Paragraph({ text, pieces, mark, said, onSkip }: ParagraphProps) {
  return (
    <p className={classNames(mark, onSkip && "is-stalled")} {...(onSkip && pressable(onSkip))}>
      {pieces && <TextViewPieces pieces={pieces} />}
      {!pieces && (said === undefined ? text : <FollowWords text={text} matched={said} />)}
    </p>
  );
});

/** A hidden word keeps its place, so the lines are those of the full text. */
const TextViewPieces = ({ pieces }: { pieces: ViewPiece[] }) =>
  pieces.map(({ text, shown }, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the words never change their order
    <span key={at} className={shown ? undefined : "is-gap"} aria-hidden={!shown || undefined}>
      {text}
    </span>
  ));
