/*
 * Runs a text from its choice through an optional review to the prompter and the finished round.
 * `source` is what is being written now; `step` holds the phase with a snapshot of the source and
 * text it works on, so the two can drift apart. Changes to the source go through `changeSource`,
 * which also keeps the draft. A review is asynchronous and may be skipped at any moment, so after
 * each wait it checks that it is still wanted before it moves the step.
 */
import { useEffect, useRef, useState } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { reportTrainerRound } from "../../../api/trainers/rounds";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { holdSession } from "../../../core/session/hold-session";
import { randomUuid } from "../../../core/util/random-uuid";
import { playGoodSound, playLandSound } from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { countAnalysisFillers } from "../../../voice/feedback/achievement-links";
import { readPrompterDraft, savePrompterDraft } from "../prompter-draft";
import {
  failedReview,
  REVIEW_SCENARIO,
  type ReviewOutcome,
  reviewStructure,
} from "../review/structure-review";
import { type SpeechLibraryItem, saveToSpeechLibrary } from "../stored/library";
import { makeReadingText, type ReadingText, withRoleEstimate } from "../texts/reading-text";
import {
  chosenScene,
  composeSpeechText,
  DEFAULT_SOURCE,
  hasEnoughText,
  type SpeechSourceState,
  sourceWithText,
} from "../texts/source";
import { emptyBlocks, FIRST_SITUATION } from "../texts/structures";
import type { PrompterTextView } from "../texts/text-views";
import { type ReadingOutcome, roundReport } from "./round";
import type { SessionProps } from "./session-props";
import { useSpeechCounter } from "./use-speech-counter";

/** A text on its way through the trainer, with what it was made of. */
interface Round {
  origin: SpeechSourceState;
  text: ReadingText;
  review?: ReviewOutcome;
}

export type FinishedRound = Round & { outcome: ReadingOutcome; clientRoundId: string };

type Step =
  | { phase: "brief"; entryShown: boolean; atPastTexts?: boolean }
  | (Round & { phase: "reviewing" | "prompt" })
  | (Round & { phase: "review"; editing: boolean })
  | (FinishedRound & { phase: "done" });

const sourceOfPastText = ({ situation, mode, text }: SpeechLibraryItem): SpeechSourceState => ({
  ...DEFAULT_SOURCE,
  situation: situation || FIRST_SITUATION,
  mode,
  freeform: text,
});

function firstSource({ initialPracticeText, experience }: SessionProps): SpeechSourceState {
  // A past text opens as one free text, even if it was composed from a scheme, because it comes
  // without its separate blocks.
  if (initialPracticeText) return { ...sourceOfPastText(initialPracticeText), mode: "freeform" };
  const source = readPrompterDraft() ?? DEFAULT_SOURCE;
  // The game has no switch of modes: a draft from practice would take its reels away for a day.
  return experience === "game" ? { ...source, mode: "role" } : source;
}

/** From the choice of a text to the end of its reading. */
export function useSpeechFlow(props: SessionProps) {
  const { accessToken, initialPracticeText } = props;
  const [source, setSource] = useState(() => firstSource(props));
  const [step, setStep] = useState<Step>({ phase: "brief", entryShown: !initialPracticeText });
  const [{ soundEnabled }] = useState(readTrainerPrefs);
  const counter = useSpeechCounter(accessToken);
  const runningReview = useRef<AbortController>(null);
  /** Renewed with each text, so that none takes the place of another among the past ones. */
  const pastTextId = useRef(randomUuid());
  // Leaving the trainer calls off a review that is still running.
  useEffect(() => () => runningReview.current?.abort(), []);

  function keepDraft(draft = source) {
    // While a past text is open, the draft of another text is left as it was.
    if (!initialPracticeText) savePrompterDraft(draft);
  }

  function changeSource(change: Partial<SpeechSourceState>) {
    // Computed outside the state setter because callers need the new source in the same press,
    // before the next render.
    const next = { ...source, ...change };
    setSource(next);
    keepDraft(next);
    if (initialPracticeText && next.mode !== "role") {
      const text = composeSpeechText(next);
      // A past text that reads the same as when it was opened needs no second copy, so the empty
      // string removes the one kept meanwhile.
      keepPastText(next, text === initialPracticeText.text ? "" : text);
    }
    return next;
  }

  /** Without a text, forgets what was kept of this one. */
  function keepPastText(origin: SpeechSourceState, text: string) {
    const pick = chosenScene(origin);
    // Each scheme holds a text of its own.
    const place = origin.mode === "structure" ? origin.situation : origin.mode;
    // The id joins the text's own id with its place, so saving again replaces the entry while two
    // schemes of one session stay apart. The boolean it returns reaches the save button.
    return saveToSpeechLibrary({
      id: `${pastTextId.current}:${place}`,
      title: pick?.scene.title ?? "",
      situation: pick?.role.title ?? origin.situation,
      mode: origin.mode === "structure" ? "structure" : "freeform",
      text,
    });
  }

  /** The scheme of each situation keeps what was written for it. */
  function changeSituation(situation: string) {
    // More than a shortcut: the current situation isn't among `otherBlocks`, so going on would
    // replace what was written with empty blocks.
    if (situation === source.situation) return;
    // Going from A to B takes B's blocks out of `otherBlocks`, or empty ones at a first visit, and
    // puts A's in. The situation on the screen is thus held in `blocks` and not in both.
    const { [situation]: blocks = emptyBlocks(situation), ...others } = source.otherBlocks;
    const otherBlocks = { ...others, [source.situation]: source.blocks };
    changeSource({ situation, blocks, otherBlocks });
  }

  /** A text that was typed here goes back to where it was typed, any other one to the past texts. */
  function keepEdit(round: Extract<Step, { phase: "review" }>, text: string) {
    const { origin } = round;
    // Compared by identity: the round's origin is the current source only if the text came from
    // here and hasn't been changed elsewhere since.
    const edited = origin === source ? sourceWithText(source, text) : null;
    keepPastText(origin, edited || text === composeSpeechText(origin) ? "" : text);
    // The step has to take the very object that became the source. With the old origin, the next
    // keystroke would fail the identity check and the edit would go to the past texts.
    if (edited) setStep({ ...round, origin: changeSource(edited) });
  }

  function retireReview() {
    runningReview.current?.abort();
    // Cleared at once, without waiting for the aborted request to finish, so another review can
    // start.
    runningReview.current = null;
  }

  function answerPress() {
    counter.clearGate();
    keepDraft();
    unlockUiAudio();
    hapticImpact("medium");
  }

  // The review travels along with the round, so that going back to edit from the prompter still
  // finds its analysis.
  function beginPrompt({ origin, review }: Omit<Round, "text">, text: ReadingText) {
    const sceneText = chosenScene(origin)?.scene.text ?? "";
    setStep({ phase: "prompt", origin, review, text: withRoleEstimate(text, sceneText) });
  }

  function startReading(
    origin: SpeechSourceState,
    text = makeReadingText(composeSpeechText(origin)),
  ) {
    // Skipping comes through here. The abort rejects the waiting review, whose `catch` sees that
    // it is over and leaves the step to the prompter.
    retireReview();
    answerPress();
    beginPrompt({ origin }, text);
  }

  async function startReview() {
    const composed = composeSpeechText(source);
    // A second press does nothing while a review runs. The ref is set before the first wait, so
    // this also covers the time of the consent question.
    if (!hasEnoughText(composed) || runningReview.current) return;
    const review = new AbortController();
    runningReview.current = review;
    const sameSession = holdSession(accessToken);
    const isOver = (error?: unknown) => review.signal.aborted || sameSession.isOver(error);
    // A snapshot: the result is shown with the text that was sent. Its origin is the source object
    // itself, which is what `keepEdit` compares with.
    const round = { origin: source, text: makeReadingText(composed) };
    const show = (outcome: ReviewOutcome) =>
      setStep({ ...round, phase: "review", review: outcome, editing: false });
    try {
      // Without consent the step stays where it was, and nothing has been sent.
      if (!(await aiConsentBeforeStart(accessToken)) || isOver()) return;
      answerPress();
      setStep({ ...round, phase: "reviewing" });
      const outcome = await reviewStructure(accessToken, composed, source.situation, review.signal);
      if (isOver()) return;
      show(outcome);
      // A queued review has only a notice, so there is no sound and no progress to tell.
      if (!outcome.analysis) return;
      playGoodSound(soundEnabled);
      hapticNotify("success");
      props.onCoachProgress({
        scenarioId: REVIEW_SCENARIO,
        fillerCount: countAnalysisFillers(outcome.analysis),
      });
    } catch (error) {
      // Has to come before `failedReview`, which buzzes and reports: a skipped review is also
      // thrown as an error.
      if (isOver(error)) return;
      const outcome = failedReview(error);
      if (outcome.failure?.refunded) counter.refund();
      show(outcome);
    } finally {
      // By now a newer review may hold the ref, after this one was retired. Clearing it without
      // the check would let a third start beside the second.
      if (runningReview.current === review) runningReview.current = null;
    }
  }

  function finishReading(round: Round, outcome: ReadingOutcome, view: PrompterTextView) {
    // One id goes into the report and into the step, where the rating on the last screen picks it
    // up.
    const clientRoundId = randomUuid();
    playLandSound(soundEnabled);
    hapticNotify("success");
    void reportTrainerRound(
      accessToken,
      roundReport(round.origin, round.text, outcome, view, clientRoundId),
    );
    setStep({ ...round, phase: "done", outcome, clientRoundId });
  }

  return {
    step,
    source,
    counter,
    soundEnabled,
    changeSource,
    changeSituation,
    keepEdit,
    keepPastText,
    keepDraft,
    beginPrompt,
    startReading,
    startReview,
    finishReading,
    leaveEntry: () => setStep({ phase: "brief", entryShown: false }),
    showPastTexts: () => setStep({ phase: "brief", entryShown: false, atPastTexts: true }),
    // Takes over the analysis but no failure, since a failure would fill the review screen and
    // hide the field that is to be opened here.
    editFromPrompt: ({ origin, text, review }: Round) =>
      setStep({
        phase: "review",
        origin,
        text,
        review: { analysis: review?.analysis },
        editing: true,
      }),
    openPastText(item: SpeechLibraryItem) {
      // A new id, so that what is saved from now on doesn't replace the text prepared before.
      pastTextId.current = randomUuid();
      // The game passes the item on to practice; practice reads it right away without making it
      // the source, so later edits go to the past texts and not into the draft.
      if (props.experience === "game") props.onOpenLibraryInPractice(item);
      else startReading(sourceOfPastText(item), makeReadingText(item.text));
    },
    moreText() {
      keepDraft();
      // The next text is kept under an id of its own beside the one just read.
      pastTextId.current = randomUuid();
      setStep({ phase: "brief", entryShown: true });
    },
  };
}
