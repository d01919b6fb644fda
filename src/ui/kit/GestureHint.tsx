import { useEffect, useState } from "react";
import { motionReduced } from "../../core/device/motion";
import { readStoredText, writeStoredText } from "../../core/storage";
import "./GestureHint.css";

/** For when nothing can be stored. */
const shownHere = new Set<string>();

/** A hand that shows a gesture once, and never again on this phone. */
export const GestureHint = (props: GestureHintProps) => <Hint key={props.id} {...props} />;

interface GestureHintProps {
  id: string;
  variant: "swipe" | "tap";
  /** The gesture has been made, so nobody needs the hint. */
  dismissed?: boolean;
}

function Hint({ id, variant, dismissed = false }: GestureHintProps) {
  const [isShown, setShown] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: decided once, when it comes
  useEffect(() => {
    const storageKey = `sanvel.gestureHint.${id}`;
    if (dismissed || shownHere.has(id) || readStoredText(storageKey) || motionReduced()) return;
    shownHere.add(id);
    writeStoredText(storageKey, "1");
    setShown(true);
  }, []);

  if (dismissed && isShown) setShown(false);
  if (!isShown) return null;
  return (
    <span
      className={`gesture-hint gesture-hint--${variant}`}
      data-gesture-hint={variant}
      aria-hidden="true"
      onAnimationEnd={({ animationName }) => {
        if (animationName === `gesture-hint-${variant}`) setShown(false);
      }}
    >
      <svg className="gesture-hint__hand" viewBox="0 0 32 32" width={40} height={40} aria-hidden>
        <path d="M12.5 19.5V7a2.5 2.5 0 0 1 5 0v7.5l6.1 1.3a3 3 0 0 1 2.3 3.5l-1 5.2a5 5 0 0 1-4.9 4h-3.7a5 5 0 0 1-3.9-1.9l-5.6-7.1a2.3 2.3 0 0 1 3.4-3Z" />
      </svg>
    </span>
  );
}
