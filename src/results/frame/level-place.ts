import { createContext, type ReactNode } from "react";

/** What the row of the level says while it is closed. */
export interface LevelInfo {
  title: string;
  summary: string;
  emblem: ReactNode;
  /** A level or its last step was reached just now. */
  celebrate: boolean;
}

/**
 * Where the frame has put the level: in a line of its own, in a row that it tells about itself, or
 * nowhere, while it still notices a new level.
 */
export type LevelPlace = "line" | "nowhere" | ((info: LevelInfo | null) => void);

export const LevelPlaceContext = createContext<LevelPlace>("line");
