import type { ReactNode } from "react";

/** One result to look at. */
interface ResultCase {
  title: string;
  /** Drawn anew with every look: results read their switches as they appear. */
  draw: () => ReactNode;
}

/** The cases of one view, by their names in the page's address. */
export type ResultCases = Record<string, ResultCase>;
