import { lookupTable } from "../../core/util/lookup-table";
import type { IconName } from "../../ui/icons/icon-name";
import type { TrainerHue } from "../../ui/trainer-hue";

interface StorySection {
  title: string;
  /** For the rail. */
  label: string;
  /** On covers of the older kind, which are empty. */
  icon?: IconName;
}

/** In the rail's order. */
export const STORY_SECTIONS = lookupTable<StorySection>({
  guide: { title: "Что такое Sanvel?", label: "Гид", icon: "book" },
  about_talsa: { title: "Тальса Зельтова", label: "Тальса", icon: "mic" },
  tongue: { title: "Дикция", label: "Дикция", icon: "mic" },
  faq_practice: { title: "Практика дня", label: "Практика дня", icon: "mic" },
  faq_knowledge: { title: "Материалы", label: "Материалы", icon: "book" },
  faq_talsa: { title: "Диагностика и занятия с Тальсой", label: "С Тальсой", icon: "mic" },
  faq_streak: { title: "Серия и прогресс", label: "Серия", icon: "calendar" },
  faq_remind: { title: "Напоминания", label: "Напоминания", icon: "bell" },
  news: { title: "Новости", label: "Новости" },
  home: { title: "Главная", label: "Главная" },
});

const HUES = lookupTable<TrainerHue>({
  about_talsa: "impromptu",
  tongue: "diction",
  trainer: "impromptu",
  situation: "persuasion",
  speech: "speech-structure",
  retell: "retell",
  voice_warmup: "voice-warmup",
  erudition: "erudition",
  practice: "impromptu",
  practice_day: "impromptu",
  knowledge: "retell",
  faq_practice: "impromptu",
  faq_knowledge: "retell",
  faq_talsa: "speech-structure",
  faq_streak: "persuasion",
  faq_remind: "voice-warmup",
});

/** The colour of a section's stage. */
export const storyHue = (sectionKey: string): TrainerHue => HUES[sectionKey] ?? "speech-analysis";

/** For stories that come without a picture, in their order; the last one stays for the rest. */
export const STORY_FALLBACK_ART = lookupTable<readonly string[]>({
  retell: [
    "/trainers/mascot-v1/retell.webp",
    "/highlights/art/retell-round.webp",
    "/highlights/art/retell-review.webp",
  ],
  voice_warmup: [
    "/trainers/mascot-v1/voice-warmup.webp",
    "/highlights/art/voice-steps.webp",
    "/highlights/art/voice-private.webp",
  ],
  erudition: ["/trainers/mascot-v1/erudition.webp"],
  support: ["/highlights/art/support.webp"],
});

const coversOf = (ending: "svg" | "webp", keys: readonly string[]) =>
  Object.fromEntries(keys.map((key) => [key, `/highlights/stories-v3/covers/${key}.${ending}`]));

export const STORY_V3_COVERS = lookupTable<string>({
  ...coversOf("svg", [
    "courses",
    "diagnosis",
    "faq_talsa",
    "faq_remind",
    "knowledge",
    "practice",
    "profile",
    "situation",
    "speech",
    "tongue",
    "trainer",
  ]),
  ...coversOf("webp", ["guide", "faq_practice", "faq_knowledge", "faq_streak"]),
  retell: "/trainers/mascot-v1/retell.webp",
  voice_warmup: "/trainers/mascot-v1/voice-warmup.webp",
  erudition: "/trainers/mascot-v1/erudition.webp",
  support: "/highlights/art/support.webp",
});

/** Such covers fill their plate; all other pictures of ours stand on a stage. */
export const hasOwnGround = (path: string | null): boolean =>
  path !== null && /\/faq[-_](?:practice|knowledge|streak|remind)/.test(path);

/** Stands in the light of a slide that has no picture of its own. */
export function storyFigure(sectionKey: string): string {
  const cover = STORY_V3_COVERS[sectionKey];
  return cover && !hasOwnGround(cover) ? cover : `/trainers/mascot-v1/${storyHue(sectionKey)}.webp`;
}

const CORAL = ["#6b1f2a", "#3f0f15"] as const;
const SAND = ["#e4e4e7", "#3f3f46"] as const;

/** From top to bottom, for the covers of news. */
const STORY_COVER_GRADIENTS = lookupTable<readonly [string, string]>({
  violet: ["#3f3f46", "#18181b"],
  coral: CORAL,
  blue: CORAL,
  teal: ["#0f766e", "#18181b"],
  mint: SAND,
  sand: SAND,
});

export function storyCoverGradient(name: string | null): string {
  const [from, to] = STORY_COVER_GRADIENTS[name ?? ""] ?? SAND;
  return `linear-gradient(160deg, ${from} 0%, ${to} 100%)`;
}
