import * as v from "valibot";

/** Whether a newcomer may have their first minute of speech analysed. */
export const firstMinuteEligibilitySchema = v.pipe(
  v.object({
    eligible: v.boolean(),
    reason: v.picklist(["flag_off", "already_used", "has_ai_results", "ok"]),
    /** The day of the program on which the minute is said again. */
    programRepeatDay: v.optional(v.nullable(v.picklist([7, 14]))),
  }),
  v.check(
    ({ eligible, reason }) => eligible === (reason === "ok"),
    "Only the ok reason is eligible",
  ),
);
export type FirstMinuteEligibility = v.InferOutput<typeof firstMinuteEligibilitySchema>;
