import { SPEECH_BLOCK_MAX, SPEECH_TEXT_MIN } from "../../../api/text-limits";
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
  /** What was written by the schemes of other situations. */
  otherBlocks: Record<string, Record<string, string>>;
  freeform: string;
}

export type ChangeSource = (change: Partial<SpeechSourceState>) => void;

export const DEFAULT_SOURCE: SpeechSourceState = {
  situation: FIRST_SITUATION,
  mode: "role",
  roleId: null,
  roleTopicId: null,
  blocks: emptyBlocks(FIRST_SITUATION),
  otherBlocks: {},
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

/** The source with its text edited as a whole, or null where its mode has no place for that. */
export function sourceWithText(source: SpeechSourceState, text: string): SpeechSourceState | null {
  if (source.mode === "freeform") return { ...source, freeform: text };
  const blocks = source.mode === "structure" && splitBlocks(source.situation, text);
  return blocks ? { ...source, blocks } : null;
}

/** Undoes `composeSpeechText`; null when a part has lost its name or its place, or grew too long. */
function splitBlocks(situation: string, text: string): Record<string, string> | null {
  const parts = structureBlocksOf(situation);
  const blocks = emptyBlocks(situation);
  let last = -1;
  for (const paragraph of text.trim().split(/\n{2,}/)) {
    const named = parts.findIndex(({ label }) => `${paragraph} `.startsWith(`${label}. `));
    const part = parts[named < 0 ? last : named];
    if (!part || (named >= 0 && named <= last)) return null;
    blocks[part.id] =
      named < 0
        ? `${blocks[part.id]}\n\n${paragraph}`
        : paragraph.slice(part.label.length + 1).trim();
    last = Math.max(last, named);
  }
  return Object.values(blocks).some((block) => block.length > SPEECH_BLOCK_MAX) ? null : blocks;
}

export const hasEnoughText = (text: string) =>
  text.trim().length >= SPEECH_TEXT_MIN && !isOwnTextTooLong(text.trim());
