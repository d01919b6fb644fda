/*
 * Takes the judge through each node of the dialog content itself, so a new scenario is tested as
 * soon as it is in the JSON.
 */
import { expect, test } from "vitest";
import texts from "../content/dialogs.json" with { type: "json" };
import { judge } from "./judge";
import type { DialogTexts } from "./texts";

test("a verdict names what was said only where it was said", () => {
  const dialogs = texts as unknown as DialogTexts;
  for (const scenario of dialogs.scenarios) {
    for (const node of scenario.nodes) {
      // `false` lets the examples count, or the second loop would have nothing to compare.
      const verdictOf = (said: string) => judge(dialogs, scenario, node, said, false);
      const prepared = node.answers.map(({ verdict }) => verdict);
      for (const said of [
        "Спасибо, я вас слышу",
        "Ох, ну ладно, пусть будет по-вашему",
        "Синий трамвай",
      ]) {
        const judged = verdictOf(said);
        // Other kinds carry no verdict and pass.
        if (judged.kind === "answer") expect(prepared).not.toContain(judged.verdict);
      }
      for (const { example, verdict } of node.answers) {
        const judged = verdictOf(example);
        // An example may also be stopped or not counted; only its verdict is tested.
        if (judged.kind === "answer") expect(judged.verdict).toBe(verdict);
      }
    }
  }
});
