/*
 * Prepares the start screen of a coach game and hands it to TrainerEntry: facts, mode switch,
 * reels, hint, notices, extra items and the start button. The helpers below derive these parts
 * from the coach on every render and keep nothing themselves. Reel values travel as a list of
 * titles in column order, both into the hint and into steps.startFromEntry. An answer already
 * begun needs one step before the reels render: their remembered situation is set to the current
 * one.
 */
import { useMemo, useState } from "react";
import { COACH_ANSWER_MIN_WORDS } from "../../../../api/text-limits";
import { TAKE_MAX_SEC, TAKE_MAX_TEXT } from "../../../../api/trainers/trainer-constants";
import { AiSampleSheet } from "../../../../results/AiSample";
import { hasSeenAiResult } from "../../../framework/ai-result-seen";
import { findCharacterByTitle } from "../../../framework/catalog/persuasion-entry";
import { selfIntroLandedLine } from "../../../framework/catalog/self-intro-entry";
import { ANSWER_MODE_COPY } from "../../../framework/copy";
import { recallEntryDraw, rememberEntryDraw } from "../../../framework/entry/draw-memory";
import type {
  EntryDraw,
  EntryFact,
  EntryMoreItem,
  EntrySegment,
  EntryV3Props,
} from "../../../framework/entry/props";
import { TrainerEntry } from "../../../framework/entry/TrainerEntry";
import { ExperienceChangeButton } from "../../../framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../../framework/entry/TrainerFirstHint";
import { quotaOutLine, quotaState } from "../../../framework/quota";
import { persuasionDrawArt, selfIntroDrawArt } from "../../picker/choice";
import { hasWords, isBlocked } from "../../session/run";
import type { Coach } from "../../session/use-coach";
import { Trouble } from "../status-lines";
import type { CoachViewProps } from "../view-props";
import { Gate, LinkNotice } from "./notes";
import { HistorySwitch, QuestionSwitch } from "./switches";

/** Where a game begins: the reels draw a situation, and who listens. */
export function CoachEntry(view: CoachViewProps) {
  const { coach, goBack, openHistory } = view;
  const { props, family, run, take, scenario, picks, steps, offered } = coach;
  const { accessToken, onChangeMode, onSwitchExperience, showHelp = true } = props;
  const [isSampleOpen, setSampleOpen] = useState(false);
  const isSelf = family.kind === "self";
  const isVoice = run.inputMode === "voice";
  // Kept between renders until the family or the offered situations change, so the art is not
  // drawn anew with every state update.
  const fromDraw = useMemo(
    () => (isSelf ? selfIntroDrawArt() : persuasionDrawArt(offered)),
    [isSelf, offered],
  );

  // The lazy state initialiser below is used for its timing, not its value: it runs during the
  // first render, before the child TrainerEntry renders, whereas an effect would run after it. A
  // repeated run writes the same values, so it does no harm.
  const draw = drawOf(coach);
  // Before the reels first look at their memory.
  useState(() => !isSelf && draw && hasWords(run) && keepOnReels(draw, scenario.title));

  // Stays undefined when the host gives no way to switch experience. The practice part is an empty
  // shell with handlers that do nothing, because this screen is always the game side.
  const game: EntryV3Props | undefined = onSwitchExperience && {
    experience: "game",
    onExperience(experience) {
      // Choosing the game again is ignored, as it is already on screen.
      if (experience !== "game") onSwitchExperience(experience);
    },
    game: { fromDraw },
    practice: { sections: [], onOpen() {}, onClose() {} },
  };
  // Entries that do not apply become false and are filtered out when passed on. For
  // self-presentation with a result already seen, the list is false, history, false, and one item
  // remains.
  const more: (EntryMoreItem | false)[] = [
    !isSelf && {
      label: "Уточнить ситуацию",
      line: "Контекст, слушатель и цель — по желанию",
      art: "structure",
      onClick: () => steps.edit({ isEntryOpen: false }),
    },
    {
      label: "История тренировок",
      line: "Все ваши попытки и разборы",
      art: "progress",
      onClick: openHistory,
    },
    !hasSeenAiResult(accessToken) && {
      label: "Пример разбора",
      line: "Что покажет разбор после записи",
      art: "ai_mentor",
      onClick: () => setSampleOpen(true),
    },
  ];
  // The button is withheld altogether when isBlocked(run) holds, and shows as loading while
  // consent is being asked. The values it receives are those currently on the reels.
  const action = {
    label: isVoice ? "Говорить" : "Написать ответ",
    loading: take.isAskingConsent,
    onClick: (values: string[]) => void steps.startFromEntry(values),
  };
  // Shown for self-presentation without reels only; with reels, or for persuasion, the draw tells
  // what the task is.
  const today = { label: scenario.title, body: scenario.outcome, task: scenario.prompt };

  return (
    <>
      <TrainerEntry
        trainer={family.trainer}
        accessToken={accessToken}
        showHelp={showHelp}
        onBack={goBack}
        v3={game}
        top={
          <>
            {onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
            <TrainerFirstHint accessToken={accessToken} trainer={family.trainer} />
            <LinkNotice coach={coach} />
          </>
        }
        facts={factsOf(coach)}
        segments={props.allowTextInput ? [modeSegment(coach)] : undefined}
        draw={draw}
        today={isSelf && !picks.on ? today : undefined}
        library={picks.library}
        notice={
          (run.gate || run.error) && (
            <>
              <Trouble coach={coach} tone="soft" withMic={false} />
              {run.gate && <Gate {...view} />}
            </>
          )
        }
        action={isBlocked(run) ? undefined : action}
        hint={(values) => hintOf(coach, values)}
        loot={(run.counter && quotaOutLine(quotaState(family.serverKey, run.counter))) || undefined}
        more={more.filter((item) => item !== false)}
        moreBody={
          <>
            {!isSelf && isVoice && <QuestionSwitch coach={coach} />}
            <HistorySwitch coach={coach} />
          </>
        }
      />
      <AiSampleSheet open={isSampleOpen} onClose={() => setSampleOpen(false)} />
    </>
  );
}

/**
 * The third fact depends first on whether a clarifying question will follow, and only then on the
 * mode. A voice take with a question reads "разбор и уточняющий вопрос", without one "разбор и
 * вторая запись".
 */
function factsOf({ family, run, take }: Coach): EntryFact[] {
  const isVoice = run.inputMode === "voice";
  const outcome = isVoice ? "разбор и вторая запись" : "разбор и правки";
  return [
    { icon: "clock", text: family.time },
    { icon: "mic", text: isVoice ? "с записью" : "текстом" },
    { icon: "check", text: take.asksQuestion ? "разбор и уточняющий вопрос" : outcome },
  ];
}

const modeSegment = ({ run, steps }: Coach): EntrySegment => ({
  key: "input",
  label: ANSWER_MODE_COPY.answerWith,
  value: run.inputMode,
  options: [
    { value: "voice", label: ANSWER_MODE_COPY.voice },
    { value: "text", label: ANSWER_MODE_COPY.text },
  ],
  // The segment reports a plain string, so it is narrowed back to the two modes here; anything but
  // "text" counts as voice.
  onChange: (value) => steps.chooseMode(value === "text" ? "text" : "voice"),
});

/**
 * Persuasion always gets a draw, since a single column of situations stands in when picks offers
 * none. Self-presentation may get undefined, and the entry then shows today's task if picks are
 * off.
 */
function drawOf({ family, picks, linkId, offered, scenario }: Coach): EntryDraw | undefined {
  if (family.kind === "self") return picks.draw("diagnosis");
  // A link has its own memory, so a draw made through it does not replace the one remembered for
  // ordinary visits. A linkId of "a1" gives "situation:link:a1".
  const memoryKey = linkId ? `situation:link:${linkId}` : "situation";
  const columns = [{ label: ANSWER_MODE_COPY.situation, items: offered.map(({ title }) => title) }];
  return picks.draw(memoryKey) ?? { columns, memoryKey, initial: [scenario.title] };
}

/** A start on another situation would wipe the answer that was begun for this one. */
function keepOnReels({ memoryKey }: EntryDraw, situation: string) {
  // With nothing remembered nothing is written. Otherwise the first reel is replaced and the rest
  // kept: ["A", "B"] with situation "C" becomes ["C", "B"].
  const last = recallEntryDraw(memoryKey);
  if (last) rememberEntryDraw(memoryKey, [situation, ...last.slice(1)]);
}

/**
 * The cases go from the widest to the narrowest: text mode has one hint for both families, then
 * self-presentation, then persuasion with picks, then the single situation column. Moving the text
 * case down would promise a speaking time to someone who is writing.
 */
function hintOf({ family, run, picks, offered, scenario, take }: Coach, values: readonly string[]) {
  if (run.inputMode === "text")
    return `Напишите так, как сказали бы вслух — от ${COACH_ANSWER_MIN_WORDS} слов`;
  if (family.kind === "self") {
    return picks.on ? selfIntroLandedLine(values) : "До 1 минуты на самопрезентацию";
  }
  if (picks.on) {
    // With picks on, the second reel holds the listener. If no character has that title, the hint
    // falls back to the time alone.
    const character = findCharacterByTitle(values[1]);
    // The limit is divided without rounding, so it should be a whole number of minutes: 120 reads
    // as 2, while 90 would read as 1.5.
    const time = `до ${TAKE_MAX_SEC / 60} мин${take.asksQuestion ? ", потом вопрос" : ""}`;
    return character ? `${character.title} · ${time}` : time;
  }
  // Reels carry titles rather than ids, so two offered situations with the same title would both
  // resolve to the first. Without a match the current scenario supplies the outcome.
  const { outcome } = offered.find(({ title }) => title === values[0]) ?? scenario;
  return `${outcome} · до ${TAKE_MAX_TEXT}${take.asksQuestion ? ", потом уточняющий вопрос" : ""}`;
}
