/*
 * Wraps the round screen with the trainer, hue and title fixed for diction; the props type leaves
 * these three out, so callers can't override them.
 */
import { TrainerRoundScreen, type TrainerRoundScreenProps } from "../framework/TrainerRoundScreen";
import { DICTION_COPY } from "./diction-copy";
import "./diction.css";

export const DictionFrame = (props: Omit<TrainerRoundScreenProps, "trainer" | "hue" | "title">) => (
  <TrainerRoundScreen trainer="tongue" hue="diction" title={DICTION_COPY.title} {...props} />
);
