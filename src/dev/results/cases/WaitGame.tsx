/*
 * Lets the waiting game be tried together with the result that ends the wait, which comes at the
 * press of a button.
 */
import { useState } from "react";
import { WaitV11 } from "../../../results/wait/WaitV11";
import { WaitGameHandoff } from "../../../results/wait-game/WaitGameHandoff";
import type { ResultCases } from "../result-case";

const TRAINERS = ["impromptu"] as const;

/** A wait whose end is in one's own hands. */
function Wait() {
  const [isReady, setReady] = useState(false);
  // The handoff keeps its place in the tree in both states, so it stays mounted and sees `ready`
  // change. Just its neighbour is swapped.
  return (
    <>
      <WaitGameHandoff ready={isReady} trainers={TRAINERS} />
      {isReady ? (
        <h2 className="sv-title">Разбор готов</h2>
      ) : (
        <WaitV11 trainer="impromptu" kind="voice" stage={null} durationSec={58}>
          <button type="button" className="sv-link" onClick={() => setReady(true)}>
            Разбор пришёл
          </button>
        </WaitV11>
      )}
    </>
  );
}

export default {
  "wait-game": { title: "Ожидание: игра, и что с ней делает результат", draw: () => <Wait /> },
} satisfies ResultCases;
