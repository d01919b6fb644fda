import { type KeyboardEvent, type PointerEvent, useRef } from "react";
import { Icon } from "../../../ui/icons/Icon";
import "../../../ui/kit/Button.css";

interface TalkButtonProps {
  isRecording: boolean;
  isMentorSpeaking: boolean;
  disabled: boolean;
  onHold: () => void;
  onRelease: () => void;
  onCancel: () => void;
}

const isPressKey = ({ key }: KeyboardEvent) => key === "Enter" || key === " ";

/**
 * Listens as long as it is held, by a finger or by a key. Who can only press it, as with a screen
 * reader, presses once more to let go.
 */
export function TalkButton({
  isRecording,
  isMentorSpeaking,
  disabled,
  onHold,
  onRelease,
  onCancel,
}: TalkButtonProps) {
  const heldBy = useRef<"pointer" | "key" | null>(null);

  function hold(by: "pointer" | "key") {
    if (disabled || (heldBy.current && isRecording)) return;
    heldBy.current = by;
    onHold();
  }
  function release(by: "pointer" | "key") {
    if (heldBy.current !== by) return;
    heldBy.current = null;
    onRelease();
  }
  function press({ button, pointerId, currentTarget }: PointerEvent<HTMLButtonElement>) {
    if (button !== 0) return;
    // A finger that slides off goes on holding.
    currentTarget.setPointerCapture(pointerId);
    hold("pointer");
  }

  return (
    <button
      type="button"
      className="sv-button sv-button-primary sv-button-lg sv-button-full sv-mentor-hold"
      // Truly disabled, it would lose the focus after every turn.
      aria-disabled={disabled || undefined}
      aria-pressed={isRecording}
      onPointerDown={press}
      onPointerUp={() => release("pointer")}
      onPointerCancel={() => {
        heldBy.current = null;
        onCancel();
      }}
      onContextMenu={(event) => event.preventDefault()}
      onKeyDown={(event) => {
        if (!isPressKey(event)) return;
        event.preventDefault();
        if (!event.repeat) hold("key");
      }}
      onKeyUp={(event) => {
        if (!isPressKey(event)) return;
        event.preventDefault();
        release("key");
      }}
      onBlur={() => release("key")}
      onClick={({ detail }) => {
        if (detail > 0 || heldBy.current || disabled) return;
        if (isRecording) onRelease();
        else onHold();
      }}
    >
      <Icon name="mic" size={22} />
      <span className="sv-button-label">
        {isRecording
          ? "Отпустите — отправить"
          : isMentorSpeaking
            ? "Перебить"
            : "Удерживайте и говорите"}
      </span>
    </button>
  );
}
