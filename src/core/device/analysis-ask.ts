import { useState } from "react";

/** Whether result screens offer to ask about the analysis. */
let enabled = false;

export function setAnalysisAsk(on: boolean): void {
  enabled = on;
}

const analysisAskEnabled = () => enabled;

/** As it stood when the screen opened: a result doesn't change its shape while someone reads it. */
export const useAnalysisAsk = () => useState(analysisAskEnabled)[0];
