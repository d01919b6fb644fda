import type { SpeechMark } from "../../api/schemas/speech-metrics";

/** Words and sounds that only fill a pause. */
export const isFillerMark = ({ kind }: Pick<SpeechMark, "kind">) =>
  kind === "filler" || kind === "hesitation";
