/*
 * The impromptu trainer's controller. The screens build on:
 *
 *   useSession(props)            everything a screen shows and does; its members are in `session.ts`
 *   session.analysis             where the take stands: `analysis/use-impromptu-analysis.ts`
 *   state.ts                     phases, `SPEAK_CUES`, `isEntryPhase`, `isRoundPhase`
 *   entry-action.ts              `impromptuEntryAction`: what the main button does before a round
 *   ../topics.ts                 topics, categories and their labels
 *   ../copy.ts                   texts that several screens share
 *   ../retry/                    `ImpromptuRetryScreen`, `RetryChoiceSheet`, `RetryOnScreenText`
 */
import type { ImpromptuSession, ImpromptuSessionProps } from "./session";

export function useSession(_props: ImpromptuSessionProps): ImpromptuSession {
  throw new Error("On its way");
}
