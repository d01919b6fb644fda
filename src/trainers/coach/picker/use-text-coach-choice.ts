/*
 * Keeps the current listener or character of the coach entry and supplies the reels and library
 * from which it is picked. Both ways of picking speak in titles: the library yields a pair of
 * labels, the reels yield their values, and choose turns such titles into a choice. With neither
 * the library switch nor the v3 entry on, there is no draw or library and the initial choice
 * simply stays.
 */
import { useMemo, useState } from "react";
import { useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import { PERSUASION_CHARACTERS } from "../../framework/catalog/persuasion";
import {
  findCharacterByTitle,
  persuasionLibrary,
  persuasionReelColumns,
} from "../../framework/catalog/persuasion-entry";
import { SELF_INTRO_SITUATIONS, situationListeners } from "../../framework/catalog/self-intro";
import {
  findSelfIntroPair,
  selfIntroLibrary,
  selfIntroReelColumns,
} from "../../framework/catalog/self-intro-entry";
import type { EntryDraw, EntryLibrary } from "../../framework/entry/props";
import { useTrainerLevel } from "../../framework/entry/trainer-level";
import type { CoachFamily } from "../family";
import { PERSUASION_SCENARIOS, type TextCoachScenario } from "../scenarios";
import type { TextCoachChoice } from "./choice";

interface ChoiceInput {
  family: CoachFamily;
  accessToken: string;
  /** Those that the reels may draw. */
  scenarios: readonly TextCoachScenario[];
  situationGates: boolean;
  currentTitle: string;
  initialChoice: TextCoachChoice | null;
  /** The entry with the lever. */
  v3: boolean;
}

/**
 * The values follow the order of the reel columns, situation first and then listener or character,
 * as choose reads them by position.
 */
const pickFromLibrary: EntryLibrary["onPick"] = (group, item) => {
  const values = [group.label, item.label];
  return { values, note: `Выбрано: ${values.join(" · ")}` };
};

/** The listener that the entry's reels or its library have settled on. */
export function useTextCoachChoice(input: ChoiceInput) {
  const { family, scenarios, situationGates, currentTitle, initialChoice } = input;
  const isSelf = family.kind === "self";
  const hasLibrary = useTrainerEntryV11();
  const on = hasLibrary || input.v3;
  const level = useTrainerLevel(family.trainer, input.accessToken);
  // The initial choice is read on the first render only; a later change of that input doesn't
  // replace the state.
  const [choice, setChoice] = useState(initialChoice);

  // Rebuilt when the level or a switch changes, so the library object keeps its identity across
  // other renders.
  const library = useMemo(() => {
    if (!on) return undefined;
    return isSelf
      ? selfIntroLibrary(pickFromLibrary, level !== null)
      : persuasionLibrary(PERSUASION_SCENARIOS, pickFromLibrary, level !== null, situationGates);
  }, [on, isSelf, level, situationGates]);

  function draw(key: string): EntryDraw | undefined {
    if (!on) return undefined;
    const memoryKey = `${key}:v11`;
    if (isSelf) {
      const [first] = SELF_INTRO_SITUATIONS;
      // The first situation comes with its own first listener, so the starting pair belongs
      // together; a situation without listeners leaves the second title empty.
      const initial = first && [first.title, situationListeners(first)[0]?.title ?? ""];
      return { columns: selfIntroReelColumns(level), memoryKey, initial };
    }
    const titles = scenarios.map(({ title }) => title);
    const initial = [currentTitle, PERSUASION_CHARACTERS[0]?.title ?? ""];
    return { columns: persuasionReelColumns(titles, level), memoryKey, initial };
  }

  /** By the titles on the reels. Answers with the choice that holds from now on. */
  function choose(values: readonly string[]): TextCoachChoice | null {
    // Switched off, the titles are ignored and the present choice is returned unchanged.
    if (!on) return choice;
    const pair = isSelf ? findSelfIntroPair(values) : null;
    // Only the second title matters for a persuasion, because its situation is kept as the
    // session's scenario and not in the choice.
    const character = isSelf ? null : findCharacterByTitle(values[1]);
    const next: TextCoachChoice | null = pair
      ? { kind: "self", ...pair }
      : character && { kind: "persuasion", character };
    // Titles that match nothing clear the former choice. The new state is visible from the next
    // render on, so next is returned for callers that need it at once.
    setChoice(next);
    return next;
  }

  /** What the coach is told of it. */
  const requestChoice = () => (hasLibrary || initialChoice ? choice : null);

  return { on, choice, library, draw, choose, requestChoice };
}
