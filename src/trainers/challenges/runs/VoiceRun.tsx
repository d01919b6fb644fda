/*
 * Runs a spoken challenge of one take, or of two with a listener's question in between.
 * `useRunTake` records and sends, and `place` says where the run stands; the index of the take,
 * its limit and the hint follow from it. After a first take `onSent` starts the wait for the
 * question, `goBy` turns the answer into a place, and the last take ends the attempt. On opening,
 * `resume` asks the server first, so a run can go on in the middle. The ref `isLeft` keeps late
 * answers from moving a run that nobody looks at.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { type ApiRequestError, isApiError, isRefusal } from "../../../core/api/errors";
import { hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { markChallengeAttemptSent } from "../../../ui/state/levels/challenge";
import { formatDuration } from "../../../voice/mic/audio";
import { LiveMicBars } from "../../framework/round/LiveMicBars";
import { challengeEyebrow } from "../challenge-copy";
import {
  type FollowUp,
  fetchFollowUp,
  sendChallengeVoiceTake,
  waitForFollowUp,
} from "../challenges-api";
import { hasFollowUp, type OwnVoiceRun, ownVoiceRun } from "../own-voice-runs";
import { CloseRun, RecordButton, RUN_COPY, type RunProps, RunSheet, RunTrouble } from "./RunSheet";
import { useRunTake } from "./use-run-take";
import "../../../ui/kit/Card.css";

const BITS_PER_SECOND = 48_000;
/**
 * After 45 seconds the text changes to say that it takes longer. The wait itself goes on.
 */
const SLOW_MS = 45_000;

const COPY = {
  thinking: "Слушатель придумывает вопрос по вашему ответу",
  slow: "Разбор идёт дольше обычного. Можно закрыть окно и вернуться к испытанию позже.",
  noQuestion: "Вопрос не получился, попытка не сгорит. Закройте окно и начните испытание ещё раз.",
  sendError: "Не отправилось. Проверьте интернет и отправьте ещё раз.",
  tooShort: "Запись слишком короткая. Говорите хотя бы 10 секунд и запишите ещё раз.",
};

/**
 * These codes end the run whatever status they come with.
 */
const CLOSED_CODES = ["CHALLENGE_TAKE_INVALID", "FOLLOW_UP_NOT_READY"];

/**
 * Gives `useRunTake` its verdict on a refusal: "too_short" asks for a new recording, "gone" closes
 * the run, and null keeps the recording for another try. The short take is checked first, so its
 * code can't be read as a closed run, even with status 403.
 */
function readRefusal(refusal: ApiRequestError) {
  const { status, code = "" } = refusal;
  if (code === "COACH_AUDIO_TOO_SHORT") return "too_short";
  const isClosed = status === 403 && isRefusal(refusal);
  return isClosed || CLOSED_CODES.includes(code) ? "gone" : null;
}

/**
 * A take that answers the question gets its hint whatever the challenge is; the id matters for
 * first takes alone.
 */
function hintFor(challengeId: string, { maxSec, answersQuestion }: OwnVoiceRun["takes"][number]) {
  if (answersQuestion) return `Ответьте слушателю. На ответ до ${maxSec} секунд.`;
  if (challengeId === "trainer.4") return "Начните сразу и говорите две минуты.";
  return challengeId === "diagnosis.4"
    ? "Расскажите о себе этому слушателю. Потом он задаст вопрос."
    : "Начните сразу и говорите до минуты. Потом будет вопрос по вашему ответу.";
}

/** Where the run stands between its two takes. */
type Place =
  | { at: "loading" | "first" | "no_question" | "gone" }
  | { at: "thinking"; isSlow: boolean }
  | { at: "answer"; question: string };

/** A minute to a topic or a listener, who then asks a question about it. */
export function VoiceRun({ launch, accessToken }: RunProps) {
  // A challenge without such a run renders nothing. The check sits out here so that the hooks in
  // `RunningVoice` can count on a run.
  const run = ownVoiceRun(launch.challengeId);
  return run && <RunningVoice launch={launch} accessToken={accessToken} run={run} />;
}

function RunningVoice({ launch, accessToken, run }: RunProps & { run: OwnVoiceRun }) {
  const { attemptId, challengeId, takeIds, prompt } = launch;
  const [firstId = ""] = takeIds;
  const asks = hasFollowUp(run);
  // With a question to come, recording waits until the server has said how far the attempt is.
  const [place, setPlace] = useState<Place>({ at: asks ? "loading" : "first" });
  // Derived from the place and not counted apart, so the question on screen and the take that is
  // sent for it can't drift apart.
  const index = place.at === "answer" ? 1 : 0;
  const spec = run.takes[index] as OwnVoiceRun["takes"][number];
  const waiting = useRef<AbortController>(null);
  /** Nobody looks any more. The way back leads over the card, and asks the server anew. */
  const isLeft = useRef(false);

  const take = useRunTake({
    token: accessToken,
    maxSec: spec.maxSec,
    bitsPerSecond: BITS_PER_SECOND,
    readRefusal,
    async send(recorded) {
      try {
        await sendChallengeVoiceTake(accessToken, run, takeIds[index] ?? "", recorded);
      } catch (error) {
        // It arrived the first time.
        if (!isApiError(error, { code: "COACH_SESSION_ALREADY_EXISTS" })) throw error;
      }
      // `onSent` gets the index of the take that was sent. It needn't ask the current place, which
      // may have changed meanwhile.
      return index;
    },
    onSent(sent) {
      const isLast = sent === run.takes.length - 1;
      // After a first take the question is fetched only for somebody still here. A last take ends
      // the attempt below even when the sheet is closed; only the haptic is left out.
      if (!isLast) return isLeft.current ? undefined : void waitForQuestion();
      if (!isLeft.current) hapticNotify("success");
      markChallengeAttemptSent(attemptId);
    },
  });

  function goBy(answer: FollowUp | null) {
    if (!answer) return setPlace({ at: "gone" });
    switch (answer.status) {
      case "ready":
        // The first take still stands as done in the shared recorder. It is cleared so that the
        // second can be recorded from zero.
        take.clear();
        return setPlace({ at: "answer", question: answer.question });
      case "missing":
        return setPlace({ at: "no_question" });
      default:
        // A wait that ended without a question lands here. It shows the slow text and starts no
        // further request.
        return setPlace({ at: "thinking", isSlow: true });
    }
  }

  async function waitForQuestion() {
    // A new wait ends the one before, so two of them can't both set the place.
    waiting.current?.abort();
    const own = new AbortController();
    waiting.current = own;
    setPlace({ at: "thinking", isSlow: false });
    const slow = setTimeout(() => setPlace({ at: "thinking", isSlow: true }), SLOW_MS);
    const end = await settleInSession(accessToken, () =>
      waitForFollowUp(accessToken, firstId, own.signal),
    );
    clearTimeout(slow);
    // The signal is asked again after the wait, since an answer may have arrived just before the
    // abort.
    if (!end || own.signal.aborted) return;
    // A failed wait counts as "waiting": `goBy` then shows the slow text and doesn't close a run
    // whose first take has arrived.
    const answer = end.stage === "ready" ? end.data : ({ status: "waiting" } as const);
    if (answer?.status === "ready") hapticNotify("success");
    goBy(answer);
  }

  /** Whoever comes back goes on where they were. */
  const resume = useEffectEvent(async () => {
    const end = await settleInSession(accessToken, () => fetchFollowUp(accessToken, firstId));
    if (!end || isLeft.current) return;
    // When the lookup fails, the run offers the first take. If the server has that take already,
    // sending it again meets the code that `send` takes for success, and the question follows.
    const answer = end.stage === "ready" ? end.data : ({ status: "not_recorded" } as const);
    if (answer?.status === "not_recorded") return setPlace({ at: "first" });
    if (answer?.status === "waiting") return waitForQuestion();
    goBy(answer);
  });
  function leave() {
    isLeft.current = true;
    waiting.current?.abort();
  }
  const leaveLatest = useEffectEvent(leave);
  useEffect(() => {
    // The cleanup sets this to true, so an effect that runs again has to take it back, or later
    // answers would be ignored.
    isLeft.current = false;
    if (asks) void resume();
    return () => leaveLatest();
  }, [asks]);

  // With a recording that couldn't be sent, the sheet is there again.
  useEffect(() => {
    if (take.isUnsent) isLeft.current = false;
  }, [take.isUnsent]);

  const isClosed = place.at === "gone" || place.at === "no_question" || take.stage.step === "gone";

  function footer() {
    if (isClosed) return <CloseRun launch={launch} />;
    if (place.at === "thinking" || place.at === "loading") {
      return (
        <Button variant="gold" full size="lg" loading={place.at === "loading"} disabled>
          {place.at === "loading" ? "Записать" : "Вопрос слушателя"}
        </Button>
      );
    }
    return (
      <RecordButton
        take={take}
        record={spec.answersQuestion ? "Записать ответ" : "Записать"}
        stop={`Стоп · ${formatDuration(take.leftSec)}`}
        sending="Отправляем запись"
      />
    );
  }

  return (
    <RunSheet
      launch={launch}
      take={take}
      title={asks ? `Запись ${index + 1} из ${run.takes.length}` : challengeEyebrow(launch.name)}
      hasName={!asks}
      step={isClosed ? "closed" : place.at}
      onClose={() => {
        // A take on its way still arrives after this and reaches `onSent`. There `isLeft`, set by
        // the next call, keeps the question from being fetched.
        take.leave();
        leave();
      }}
      footer={footer()}
    >
      {prompt && (
        <div className="sv-card" data-run-take={index + 1}>
          <small className="sv-eyebrow">{run.issue === "listener" ? "Слушатель" : "Тема"}</small>
          <p className="sv-heading">
            <BoundText text={prompt} />
          </p>
        </div>
      )}
      {place.at === "answer" && (
        <div className="sv-card sv-card-tinted" role="status">
          <small className="sv-eyebrow">Вопрос слушателя</small>
          <p className="sv-heading">
            <BoundText text={place.question} />
          </p>
        </div>
      )}
      {!isClosed && place.at !== "thinking" && (
        <p>
          <BoundText text={hintFor(challengeId, spec)} />
        </p>
      )}
      {take.recorder.recording && (
        <p className="sv-run__clock" aria-hidden="true">
          <LiveMicBars live />
          {formatDuration(take.recorder.elapsed)}
        </p>
      )}
      {place.at === "thinking" && (
        <p role="status">
          <BoundText text={place.isSlow ? COPY.slow : COPY.thinking} />
        </p>
      )}
      {place.at === "no_question" && (
        <p role="alert">
          <BoundText text={COPY.noQuestion} />
        </p>
      )}
      {place.at === "gone" && <p role="alert">{RUN_COPY.gone}</p>}
      {(place.at === "first" || place.at === "answer") && (
        <RunTrouble take={take} sendError={COPY.sendError} tooShort={COPY.tooShort} />
      )}
    </RunSheet>
  );
}
