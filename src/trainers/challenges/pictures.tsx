/*
 * Draws the pictures and progress dots of the challenge screens from files under one base folder.
 * Shields are chosen by state and size, while trainer and rank art comes as plain props, a source
 * with an optional double-density set, that callers spread into ChallengePicture.
 */
import type { ChallengeStatus } from "../../api/trainers/level-keys";
import type { TrainerKey } from "../../core/trainer-key";
import { progressText } from "./challenge-copy";
import type { ChallengeProgress } from "./challenges-api";
import "./pictures.css";

const BASE = "/challenges/v1";
/** Smaller shields have a picture of their own, drawn with less. */
const SMALL_PX = 48;

export type ShieldState = "open" | "locked" | "passed";

/**
 * A win doesn't show here: "passed" is a state that callers give themselves, and a status other
 * than open or pending falls to the locked shield.
 */
export const shieldState = (status: ChallengeStatus): ShieldState =>
  status === "open" || status === "pending" ? "open" : "locked";

interface PictureProps {
  src: string;
  srcSet?: string;
  size: number;
  eager?: boolean;
}

export const ChallengePicture = ({ src, srcSet, size, eager = false }: PictureProps) => (
  <img
    src={src}
    srcSet={srcSet}
    alt=""
    width={size}
    height={size}
    loading={eager ? "eager" : "lazy"}
    decoding="async"
    draggable={false}
  />
);

/**
 * At 47 pixels the shield takes the "-sm" file and at 48 the full one, so size 96 with "passed"
 * loads trial-passed.webp.
 */
export const ChallengeShield = ({
  state,
  size,
  eager,
}: Omit<PictureProps, "src"> & { state: ShieldState }) => (
  <ChallengePicture
    src={`${BASE}/trial-${state}${size < SMALL_PX ? "-sm" : ""}.webp`}
    size={size}
    eager={eager}
  />
);

const MASTER_ART_NAMES: Record<TrainerKey, string> = {
  trainer: "impromptu",
  tongue: "diction",
  diagnosis: "self",
  situation: "persuasion",
  speech: "speech",
  retell: "retell",
  voice_warmup: "voice",
  erudition: "erudition",
};

const sharp = (name: string) => ({
  src: `${BASE}/${name}.webp`,
  srcSet: `${BASE}/${name}@2x.webp 2x`,
});

export const masterArt = (trainer: TrainerKey) => sharp(`master-${MASTER_ART_NAMES[trainer]}`);
export const ALL_COMPLETE_ART = sharp("rank-5-master-complete");
export const COMPLETE_RIBBON_ART = { src: `${BASE}/complete-ribbon-sm.webp` };

/** So many of so many, as dots. */
export const ChallengePips = ({
  progress,
  label = progressText(progress),
}: {
  /**
   * The need sets how many dots there are and have how many are lit: 2 of 3 lights places 0 and 1.
   */
  progress: ChallengeProgress;
  label?: string;
}) => (
  <span className="sv-challenge-pips" role="img" aria-label={label}>
    {Array.from({ length: progress.need }, (_, place) => place).map((place) => (
      <i key={place} className={place < progress.have ? "is-on" : undefined} />
    ))}
  </span>
);
