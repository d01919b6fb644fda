import { asRecord, oneOf } from "../../api/readers";

/** Awards that have a picture of the mascot. */
export const MASCOT_V1_AWARDS: ReadonlySet<string> = new Set([
  "practice_first",
  "ai_speech",
  "ai_fillers",
  "ai_interview",
  "streak_3",
  "streak_7",
  "streak_30",
  "streak_90",
  "streak_180",
  "visit_streak_7",
  "visit_streak_14",
  "visit_streak_30",
  "visit_streak_90",
  "visit_streak_180",
  "visit_streak_365",
  "knowledge_5",
  "course_complete",
  "lesson_10",
  "share_item",
  "referral_1",
  "referral_3",
  "referral_5",
  "referral_10",
  "first_minute",
  "clean_minute",
  "structure_speech",
  "roles_5",
  "diction_master",
  "retell_level_3",
  "breath_resonance",
  "progress_heard",
]);

/** The server may name a picture of its own; what it names by default is older than the mascot. */
export function achievementArtPath(code: string, image?: string | null): string {
  const plain = `/achievements/${code}`;
  const isDefault = image == null || image === `${plain}.svg` || image === `${plain}.png`;
  if (isDefault && MASCOT_V1_AWARDS.has(code)) return `/achievements/mascot-v1/${code}.webp`;
  return image ?? `${plain}.svg`;
}

/** For pictures that need a frame of their own. None does. */
export const achievementArtClass = () => "";

const FX_MOTIONS = ["wave", "flicker", "pop", "ripple", "sway", "spin", "rise"] as const;

/** An award in layers: the mascot stands, jumps, and something happens around her. */
export interface MascotLayers {
  stage: string;
  hero: string;
  heroAir: string;
  fx: string;
  silhouette: string;
  /** Where her feet are, standing and in the air, as a share of the picture's height. */
  feetY: number;
  feetYAir: number;
  fxAnchor: [x: number, y: number];
  fxMotion: (typeof FX_MOTIONS)[number];
}

type Placement = Pick<MascotLayers, "feetY" | "feetYAir" | "fxAnchor" | "fxMotion">;

const PICTURE_PX = 960;
let placements: Map<string, Placement> | undefined;
let loading: Promise<void> | undefined;

/** Learns which awards have layers. What doesn't load counts as none for as long as the page lives. */
export function loadMascotManifest(
  fetchFile: typeof fetch | undefined = globalThis.fetch,
): Promise<void> {
  if (placements || !fetchFile) return Promise.resolve();
  loading ??= readManifest(fetchFile).then((read) => {
    placements = read;
  });
  return loading;
}

async function readManifest(fetchFile: typeof fetch): Promise<Map<string, Placement>> {
  const read = new Map<string, Placement>();
  try {
    const answer = await fetchFile("/achievements/mascot-v2/manifest.json");
    const { awards } = answer.ok ? asRecord(await answer.json()) : {};
    for (const [code, entry] of Object.entries(asRecord(awards))) {
      const placement = readPlacement(asRecord(entry));
      if (placement) read.set(code, placement);
    }
  } catch {
    // The single pictures do without it.
  }
  return read;
}

function readPlacement(entry: Record<string, unknown>): Placement | null {
  const anchor = asRecord(entry.fx_anchor);
  const [feetY, feetYAir, x, y] = [entry.feet_y, entry.feet_y_air, anchor[0], anchor[1]].map(share);
  const fxMotion = oneOf(entry.fx_motion, FX_MOTIONS);
  if (feetY == null || feetYAir == null || x == null || y == null || !fxMotion) return null;
  return { feetY, feetYAir, fxAnchor: [x, y], fxMotion };
}

/** A share of the picture, also when it was noted in pixels. */
function share(value: unknown): number | null {
  if (typeof value !== "number") return null;
  const fraction = value > 1 ? value / PICTURE_PX : value;
  return fraction >= 0 && fraction <= 1 ? fraction : null;
}

/** Null until the manifest is here, and for awards that have a single picture. */
export function mascotLayerSources(code: string): MascotLayers | null {
  const placement = placements?.get(code);
  const layer = (name: string) => `/achievements/mascot-v2/${code}-${name}.webp`;
  return placement
    ? {
        stage: layer("stage"),
        hero: layer("hero"),
        heroAir: layer("hero-air"),
        fx: layer("fx"),
        silhouette: layer("silhouette"),
        ...placement,
      }
    : null;
}
