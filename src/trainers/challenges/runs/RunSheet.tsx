import { type ReactNode, useEffect, useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { FailureText } from "../../../ui/kit/FailureText";
import { useLossQuestion } from "../../../ui/kit/use-loss-question";
import { Sheet } from "../../../ui/sheet/Sheet";
import type { ChallengeLaunch } from "../../../ui/state/levels/challenge";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { dropAttempt } from "../attempt";
import { challengeEyebrow } from "../challenge-copy";
import type { useRunTake } from "./use-run-take";
import "./RunSheet.css";

export const RUN_COPY = {
  retry: "Отправить ещё раз",
  sendError: "Не отправилось. Проверьте интернет.",
  empty: "Звука нет. Проверьте микрофон и запишите ещё раз.",
  gone: "Это испытание уже закрыто.",
  close: "Закрыть",
};

export interface RunProps {
  launch: ChallengeLaunch;
  accessToken: string;
}

interface RunSheetProps {
  launch: ChallengeLaunch;
  title: string;
  /** Names the run and its step for tests. */
  step: string;
  /** The title says the challenge's name already. */
  hasName?: boolean;
  /** Asked about before it is lost. */
  take?: Pick<ReturnType<typeof useRunTake<unknown>>, "isUnsent">;
  onClose?: () => void;
  footer: ReactNode;
  children: ReactNode;
}

/**
 * Closing it only hides it: the attempt goes on from its card. It comes back with a recording that
 * couldn't be sent, which would otherwise be lost with the trainer.
 */
export function RunSheet(props: RunSheetProps) {
  const { launch, title, step, hasName = false, take, onClose, footer, children } = props;
  const [isOpen, setOpen] = useState(true);
  const isUnsent = take?.isUnsent === true;
  useEffect(() => {
    if (isUnsent) setOpen(true);
  }, [isUnsent]);
  const { leave, question } = useLossQuestion({
    isHeld: isUnsent,
    onBack() {
      setOpen(false);
      onClose?.();
    },
    title: "Удалить запись?",
    text: "Она ещё не отправлена и пропадёт. Испытание можно записать заново.",
  });
  return (
    <>
      <Sheet
        open={isOpen}
        title={title}
        height="tall"
        className="sv-run-sheet"
        onClose={leave}
        footer={<div data-run-step={step}>{footer}</div>}
      >
        <div className="sv-run" data-hue={TRAINER_HUE[launch.trainer]}>
          {!hasName && <p className="sv-eyebrow">{challengeEyebrow(launch.name)}</p>}
          {children}
        </div>
      </Sheet>
      {question}
    </>
  );
}

/** Where the server has closed the attempt. */
export const CloseRun = ({ launch }: Pick<RunProps, "launch">) => (
  <Button variant="secondary" full size="lg" onClick={() => dropAttempt(launch)}>
    {RUN_COPY.close}
  </Button>
);

interface RecordButtonProps {
  take: ReturnType<typeof useRunTake<unknown>>;
  record: string;
  /** With the time that is left, or that has gone by. */
  stop: string;
  sending: string;
}

/** All that a take needs until it is with the server. */
export function RecordButton({ take, record, stop, sending }: RecordButtonProps) {
  const { stage, recorder } = take;
  const wide = { full: true, size: "lg", haptic: false } as const;
  if (stage.step === "sending") {
    return (
      <Button {...wide} variant="gold" disabled>
        {sending}
      </Button>
    );
  }
  if (stage.step === "error") {
    return (
      <Button {...wide} variant="gold" onClick={take.resend}>
        {RUN_COPY.retry}
      </Button>
    );
  }
  return recorder.recording ? (
    <Button {...wide} variant="secondary" onClick={() => void recorder.stop()}>
      {stop}
    </Button>
  ) : (
    <Button {...wide} variant="gold" loading={recorder.starting} onClick={take.record}>
      {record}
    </Button>
  );
}

/** What stands in the way, read out at once. */
export function RunTrouble({
  take: { stage, recorder },
  busy = RUN_COPY.sendError,
  sendError = RUN_COPY.sendError,
  tooShort,
}: Pick<RecordButtonProps, "take"> & { busy?: string; sendError?: string; tooShort?: string }) {
  const text =
    stage.step === "error"
      ? stage.isBusy
        ? busy
        : sendError
      : stage.step === "gone"
        ? RUN_COPY.gone
        : stage.step === "ready" &&
          (recorder.error ?? (recorder.empty ? RUN_COPY.empty : stage.isTooShort && tooShort));
  return text ? (
    <p role="alert" className="sv-run__trouble">
      <FailureText text={text} />
    </p>
  ) : null;
}
