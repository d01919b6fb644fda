import { useSyncExternalStore } from "react";
import { ENTRY_CASES } from "./cases";

function subscribe(listener: () => void) {
  window.addEventListener("hashchange", listener);
  return () => window.removeEventListener("hashchange", listener);
}

/** One entry at a time, as large as the window: "#impromptu". The kit page shows them side by side. */
export function EntriesPage() {
  const hash = useSyncExternalStore(subscribe, () => window.location.hash.slice(1));
  const shown = ENTRY_CASES[hash];
  return (
    <div className="app-shell">
      <main className="app-surface" key={hash}>
        {shown?.draw() ??
          Object.keys(ENTRY_CASES).map((name) => (
            <a key={name} className="sv-link" href={`#${name}`}>
              {name}
            </a>
          ))}
      </main>
    </div>
  );
}
