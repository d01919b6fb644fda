import { VoiceBars } from "../../voice/play/AudioPlayer";
import { plainBars } from "../../voice/play/use-sound-source";

/** The bars of a made-up voice; `played` in per cent. */
export const Bars = ({ count, played }: { count: number; played?: number }) => (
  <VoiceBars heights={plainBars(count)} heard={played && played / 100} />
);
