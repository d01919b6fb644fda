import { createContext, useContext } from "react";

/** Where a trainer's analysis puts its pieces while it stands in the details of a result. */
export interface ResultPortals {
  numbers: Element | null;
  speech: Element | null;
  compare: Element | null;
  /** The short line on the closed row. */
  report: (slot: "numbers" | "speech", text: string | null) => void;
}

/** The result frame provides both. */
export const InResultDetails = createContext(false);
export const ResultPortalsContext = createContext<ResultPortals | null>(null);

export const useInResultDetails = () => useContext(InResultDetails);
export const useResultPortals = () => useContext(ResultPortalsContext);
