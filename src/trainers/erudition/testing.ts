import { analysisWith } from "../../voice/testing";

/* What the tests of this folder need. No part of the app imports it. */

export const SESSION_ID = "8a1b7a5e-00aa-4000-8000-000000000001";

/** The coach's answer to a take of which it heard this. */
export const analysedTake = (transcript: string) =>
  Response.json({
    sessionId: SESSION_ID,
    mode: "voice",
    transcript,
    analysis: analysisWith({}),
    usage: {
      model: "test",
      transcriptionModel: null,
      inputTokens: null,
      outputTokens: null,
      costUsd: null,
      latencyMs: 0,
    },
    privacy: { zeroDataRetention: true, rawAudioStored: false, historySaved: false },
  });
