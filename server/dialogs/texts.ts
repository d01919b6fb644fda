import type {
  DialogOutcome,
  DialogScales,
  DialogStrategy,
  DialogTrainerKey,
} from "../../src/api/schemas/dialogs";
import type { ManipulationTactic } from "../../src/api/schemas/manipulation-tactic";

/* What content/dialogs.json holds. */

export type Next = { kind: "node"; id: string } | { kind: "outcome"; id: DialogOutcome["id"] };

export interface PreparedAnswer {
  strategy: DialogStrategy;
  example: string;
  verdict: string;
  delta: DialogScales;
  /** What the character says to it, before the next line. */
  reply?: string;
  next: Next;
}

export interface GraphNode {
  id: string;
  line: string;
  remark: string | null;
  hook: { code: string; title: string } | null;
  /** The character opens up. */
  reveal: boolean;
  /** Part of what lies hidden: whoever gets here may talk longer. */
  secret: boolean;
  answers: PreparedAnswer[];
  /** A firm answer that is better than the example. */
  stronger: string;
  why: string;
}

export type NotCounted = "off_topic" | "nonsense" | "by_example";
type SkillLevel = "good" | "almost" | "grow";

export interface Scenario {
  id: string;
  publicationId: string;
  slug: string;
  trainer: DialogTrainerKey;
  title: string;
  mode: string;
  modeTitle: string;
  difficulty: number;
  context: string;
  character: { name: string; role: string };
  startScales: DialogScales;
  start: string;
  nodes: GraphNode[];
  outcomes: Pick<DialogOutcome, "id" | "title" | "finalLine" | "remark">[];
  motive: { hiddenMotive: string; revealLine: string };
  redirects: Record<NotCounted, string[]>;
  /** Words that end the talk at once, and how. */
  exit?: { stems: string[]; outcome: DialogOutcome["id"] };
  skillNotes?: Record<string, Partial<Record<SkillLevel, string>>>;
}

export interface DialogTexts {
  trainers: { id: DialogTrainerKey; title: string }[];
  strategies: { id: DialogStrategy; title: string }[];
  turns: { secret: number; offTopicLimit: number };
  /** New runs that somebody may begin in a day. */
  runsPerDay: number;
  judge: {
    starts: Record<DialogStrategy, string[]>;
    has: Record<DialogStrategy, string[]>;
    offTopic: string[];
    nonsense: string[];
    /** For answers in one's own words, by their tone alone. */
    verdicts: Record<DialogStrategy | "unclear", string>;
  };
  safety: {
    id: string;
    stems: string[];
    message: string;
    contacts: { label: string; phone: string }[];
    resumeLabel: string | null;
  }[];
  skills: {
    id: string;
    title: string;
    by: "yield" | "push" | "reveal" | "outcome";
    levels: { level: SkillLevel; levelTitle: string; notes: string[] }[];
  }[];
  hooks: ManipulationTactic[];
  scenarios: Scenario[];
}
