import { createContext, useContext } from "react";

/** The pieces of a result say some things otherwise in the unified layout. */
export const UnifiedLayoutContext = createContext(false);
export const useIsUnified = () => useContext(UnifiedLayoutContext);
