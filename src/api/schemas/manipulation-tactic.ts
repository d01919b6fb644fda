import * as v from "valibot";
import { listOf, trimmedText } from "./atoms";

export const manipulationTacticSchema = v.strictObject({
  code: v.pipe(v.string(), v.regex(/^[a-z][a-z\d_]{1,39}$/)),
  title: trimmedText(1, 60),
  whyItWorks: trimmedText(1, 600),
  howToAnswer: trimmedText(1, 600),
  exampleLine: v.nullable(trimmedText(1, 300)),
  trainers: v.pipe(
    listOf(v.picklist(["influence", "relations"]), 1, 2),
    v.check((groups) => new Set(groups).size === groups.length, "trainers repeat"),
  ),
});
/** A way to put people under pressure, and what to say to it. */
export type ManipulationTactic = v.InferOutput<typeof manipulationTacticSchema>;
