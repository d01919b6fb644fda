/*
 * Puts a notice sheet where the live talk screen will be, using only onClose from its props.
 */
import type { LiveTalkScreenProps } from "../../trainers/live-talk/live-talk-chunk";
import { RoomSheet } from "./RoomSheet";

export const LiveTalkScreen = ({ onClose }: LiveTalkScreenProps) => (
  <RoomSheet
    title="Живая речь"
    art="/trainers/mascot-v1/speech-structure.webp"
    lead="Запись и разбор целого выступления ещё готовятся."
    onClose={onClose}
  />
);
