import { clamp } from "../../core/util/clamp";

/* The rules of the game: words fall in clouds, and those that nobody needs want to be popped. */

const FILLERS = ["э-э", "ну", "как бы", "типа", "короче", "это самое", "в общем"];
const CLEAN_WORDS = ["ясно", "точно", "коротко"];
const GOLD_SHARE = 0.18;

export const CLOUD_WIDTH = 96;
export const CLOUD_HEIGHT = 44;

/** After a pause of the page the clouds go on from where they were, instead of leaping. */
const LONGEST_STEP_MS = 64;

export interface WaitGameCloud {
  /** From 1. */
  id: number;
  word: string;
  /** A clean word, which stays. */
  gold: boolean;
  /** Pixels from the left edge, and from the top one, above which a cloud begins. */
  x: number;
  y: number;
  /** Pixels a second. */
  speed: number;
}

/** From 0 to 1 within the first minute, ever more slowly. */
function effortAfter(playedMs: number): number {
  const share = Math.min(1, Math.max(0, playedMs) / 60_000);
  return share * (2 - share);
}

export const waitGameSpawnIntervalMs = (playedMs: number) => 1100 - 500 * effortAfter(playedMs);

export const waitGameCloudSpeed = (playedMs: number, calm: boolean) =>
  (56 + 44 * effortAfter(playedMs)) * (calm ? 0.6 : 1);

export class WaitGameEngine {
  clouds: WaitGameCloud[] = [];
  score = 0;
  /** Fillers and clean words that were popped. */
  pops = 0;
  misses = 0;
  playedMs = 0;
  paused = false;
  width = 320;
  height = 300;
  private nextId = 1;
  private untilSpawn = 0;

  constructor(
    /** For people who want little motion. */
    readonly calm: boolean,
    private readonly random: () => number = Math.random,
  ) {}

  /** A field without a size keeps its last one. */
  resize(width: number, height: number) {
    if (width > 0) this.width = width;
    if (height > 0) this.height = height;
  }

  step(ms: number) {
    if (this.paused) return;
    const stepMs = clamp(ms, 0, LONGEST_STEP_MS);
    this.playedMs += stepMs;
    for (const cloud of this.clouds) cloud.y += (cloud.speed * stepMs) / 1000;
    this.clouds = this.clouds.filter(({ y }) => y < this.height);

    this.untilSpawn -= stepMs;
    if (this.untilSpawn > 0) return;
    this.spawn();
    this.untilSpawn = waitGameSpawnIntervalMs(this.playedMs);
  }

  spawn(): WaitGameCloud {
    const gold = this.random() < GOLD_SHARE;
    const words = gold ? CLEAN_WORDS : FILLERS;
    const cloud: WaitGameCloud = {
      id: this.nextId,
      word: words[Math.floor(this.random() * words.length)] ?? "ну",
      gold,
      x: Math.round(this.random() * Math.max(0, this.width - CLOUD_WIDTH)),
      y: -CLOUD_HEIGHT,
      speed: waitGameCloudSpeed(this.playedMs, this.calm),
    };
    this.nextId += 1;
    this.clouds.push(cloud);
    return cloud;
  }

  /** Null when there is nothing to pop any more. */
  pop(id: number): { cloud: WaitGameCloud; delta: 1 | -1 } | null {
    const cloud = this.clouds.find((one) => one.id === id);
    if (this.paused || !cloud) return null;
    this.clouds = this.clouds.filter((one) => one !== cloud);
    if (cloud.gold) this.misses += 1;
    else this.pops += 1;
    const delta = cloud.gold ? -1 : 1;
    this.score = Math.max(0, this.score + delta);
    return { cloud, delta };
  }
}
