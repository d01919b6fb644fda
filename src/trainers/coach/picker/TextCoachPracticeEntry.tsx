/*
 * Lists the practice situations of one coach family and hands the picked one to the session.
 * Opening a card stores just its ids, and each render builds the card's topic and start from those
 * ids and the current setup. The action button exists only while such a card can be built, and
 * pressing it sends that card's start to onStart. Self-introductions take their listener from the
 * opened item, while persuasions share one character and role that outlive the closing of a card.
 */
import { useState } from "react";
import { getQuotas } from "../../../api/trainers/usage";
import { lowerFirst } from "../../../core/first-letter";
import { useNews } from "../../../core/news";
import { inQuotes } from "../../../core/quotes";
import { useAnswer } from "../../../core/session/use-answer";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { useTrainerLevelGatesV2 } from "../../../ui/switches/trainer-looks";
import { topicCoverPath } from "../../framework/art";
import type { EntryFact, EntryTopic, TrainerExperience } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { useTrainerLevel } from "../../framework/entry/trainer-level";
import { quotaOutLine, quotaState } from "../../framework/quota";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import type { CoachFamily } from "../family";
import { PERSUASION_SCENARIOS } from "../scenarios";
import { findSelfIntroChoice, listenerLine, moodArt, type PracticeStart } from "./choice";
import { usePersuasionSetup } from "./persuasion-setup";
import {
  persuasionCover,
  persuasionPracticeGroups,
  selfIntroCover,
  selfIntroPracticeGroups,
  useMarkedSelfIntros,
} from "./practice-groups";

interface TextCoachPracticeEntryProps {
  family: CoachFamily;
  accessToken: string;
  showHelp: boolean;
  onBack: () => void;
  onExperience: (experience: TrainerExperience) => void;
  onStart: (start: PracticeStart) => void;
}

/**
 * The topic that is displayed and the start that is sent are built together, so the button can't
 * launch a different situation from the one on screen.
 */
interface SituationCard {
  topic: EntryTopic;
  start: PracticeStart;
}

/**
 * Derived from the hook, so the helpers below follow its result when it changes.
 */
type PersuasionSetup = ReturnType<typeof usePersuasionSetup>;

/** The situations as cards, in the entry with the lever. */
export function TextCoachPracticeEntry(props: TextCoachPracticeEntryProps) {
  const { family, accessToken, showHelp, onBack, onExperience, onStart } = props;
  const { trainer, serverKey } = family;
  const isSelf = family.kind === "self";
  const level = useTrainerLevel(trainer, accessToken);
  // The switch affects the locks on persuasion situations; the characters in the setup follow the
  // level whether it is on or off.
  const hasGates = useTrainerLevelGatesV2();
  // Hooks must run in the same order on every render, so persuasion calls this too and passes
  // false as the enabled flag.
  const { marks } = useMarkedSelfIntros(accessToken, level, isSelf);
  const setup = usePersuasionSetup(level);
  const [usage] = useAnswer(accessToken, serverKey, () => getQuotas(accessToken), useNews());
  // Holds ids instead of a finished card, so a new character or role reaches a card that is
  // already open.
  const [pick, setPick] = useState<{ groupId: string; itemId: string | null } | null>(null);

  // Null until the quotas are ready; outLine is then empty and the two fixed facts stand alone.
  const counter = usage.stage === "ready" ? usage.data.counters[serverKey] : null;
  const outLine = counter ? quotaOutLine(quotaState(serverKey, counter)) : "";
  const facts: EntryFact[] = [
    { icon: "clock", text: family.time },
    { icon: "mic", text: "с записью" },
  ];
  if (outLine) facts.push({ icon: "check", text: lowerFirst(outLine) });

  const groups = isSelf
    ? selfIntroPracticeGroups(marks)
    : persuasionPracticeGroups(hasGates ? level : null);
  // No pick, an unknown id or a missing character all end in a null card, and with it both the
  // topic and the action disappear.
  const card =
    pick &&
    (isSelf ? selfIntroCard(pick.groupId, pick.itemId) : persuasionCard(pick.groupId, setup));
  const label = isSelf ? "Записать · 1 минута" : "Записать ответ";

  return (
    <TrainerRoundScreen
      trainer={trainer}
      hue={family.hue}
      title={family.title}
      onClose={onBack}
      bar={false}
      tabs={false}
    >
      <TrainerEntry
        trainer={trainer}
        accessToken={accessToken}
        showHelp={showHelp}
        onBack={onBack}
        facts={facts}
        action={card ? { label, onClick: () => onStart(card.start) } : undefined}
        v3={{
          experience: "practice",
          onExperience,
          game: {},
          practice: {
            sections: [{ title: `Ситуации · ${groups.length}`, groups }],
            onOpen: (groupId, itemId) => setPick({ groupId, itemId }),
            topic: card?.topic,
            // Clears the pick alone; the chosen character and the typed role stay for the next
            // situation.
            onClose: () => setPick(null),
          },
        }}
      />
    </TrainerRoundScreen>
  );
}

/**
 * Needs both ids: a null listener gives no card. The start carries no scenarioId or role, which
 * belong to persuasion.
 */
function selfIntroCard(situationId: string, listenerId: string | null): SituationCard | null {
  const choice = findSelfIntroChoice(situationId, listenerId);
  if (!choice) return null;
  const art = topicCoverPath(selfIntroCover(situationId));
  const line = listenerLine(choice.listener);
  return {
    topic: { art, kicker: "Ситуация", title: choice.situation.title, line },
    start: { choice },
  };
}

/**
 * The start is a snapshot of the setup at this render, so it has to be rebuilt after each change
 * of character or role, as the caller does.
 */
function persuasionCard(scenarioId: string, setup: PersuasionSetup): SituationCard | null {
  const scenario = PERSUASION_SCENARIOS.find(({ id }) => id === scenarioId);
  const start = setup.startOf(scenarioId);
  if (!scenario || !start) return null;
  const art = topicCoverPath(persuasionCover(scenarioId));
  const control = <Interlocutors setup={setup} />;
  return {
    topic: { art, kicker: "Ситуация", title: scenario.title, line: scenario.prompt, control },
    start,
  };
}

/**
 * Edits the setup held by the parent and keeps no state of its own, which is why a choice made
 * here changes the card's start.
 */
function Interlocutors({ setup }: { setup: PersuasionSetup }) {
  const { characters, character: chosen, setCharacterId, roleField } = setup;
  return (
    <div className="sv-coach-picker">
      <fieldset>
        <legend className="sv-field-label">Собеседник</legend>
        <div className="sv-coach-picker__moods">
          {characters.map((character) => {
            // Without art the button shows its title alone. With art, the empty alt keeps screen
            // readers from announcing a picture that the title already describes.
            const art = moodArt(character);
            return (
              <button
                key={character.id}
                type="button"
                aria-pressed={character === chosen}
                onClick={() => setCharacterId(character.id)}
              >
                {art && <img src={resolveArtFallback(art)} alt="" width={48} height={48} />}
                {character.title}
              </button>
            );
          })}
        </div>
      </fieldset>
      {chosen && <p className="sv-small">{inQuotes(chosen.line)}</p>}
      {roleField}
    </div>
  );
}
