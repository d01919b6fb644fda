import type { ReactNode } from "react";

/** One result to look at. */
interface ResultCase {
  title: string;
  /** Drawn anew with every look: results read their switches as they appear. */
  draw: () => ReactNode;
}

/** Of one view, by the names that the page's address gives them. */
export type ResultCases = Record<string, ResultCase>;
