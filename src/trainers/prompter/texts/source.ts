import { SPEECH_TEXT_MIN } from "../../../api/text-limits";
import { isOwnTextTooLong } from "../../../core/own-text";
import { findRoleScene } from "./roles";
import { emptyBlocks, FIRST_SITUATION, structureBlocksOf } from "./structures";

export const SOURCE_MODES = ["role", "structure", "freeform"] as const;
export type SpeechSourceMode = (typeof SOURCE_MODES)[number];

/** All that somebody has chosen and typed. The mode says which of it is read. */
export interface SpeechSourceState {
  situation: string;
  mode: SpeechSourceMode;
  roleId: string | null;
  roleTopicId: string | null;
  blocks: Record<string, string>;
  freeform: string;
}

export type ChangeSource = (change: Partial<SpeechSourceState>) => void;

export const DEFAULT_SOURCE: SpeechSourceState = {
  situation: FIRST_SITUATION,
  mode: "role",
  roleId: null,
  roleTopicId: null,
  blocks: emptyBlocks(FIRST_SITUATION),
  freeform: "",
};

export const chosenScene = ({ mode, roleId, roleTopicId }: SpeechSourceState) =>
  mode === "role" ? findRoleScene(roleId, roleTopicId) : null;

export function composeSpeechText(source: SpeechSourceState): string {
  if (source.mode === "role") return chosenScene(source)?.scene.text.trim() ?? "";
  if (source.mode === "freeform") return source.freeform.trim();
  return structureBlocksOf(source.situation)
    .flatMap(({ id, label }) => {
      const text = source.blocks[id]?.trim();
      return text ? `${label}. ${text}` : [];
    })
    .join("\n\n");
}

export const hasEnoughText = (text: string) =>
  text.trim().length >= SPEECH_TEXT_MIN && !isOwnTextTooLong(text.trim());
