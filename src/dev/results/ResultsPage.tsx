import { useSyncExternalStore } from "react";
import { LOOK_NAMES, type Look, wearLook } from "./looks";
import type { ResultCases } from "./result-case";
import "./ResultsPage.css";

/** A new result shows up here as soon as its file lies in `cases/`. */
const FILES = import.meta.glob<ResultCases>("./cases/*.tsx", { eager: true, import: "default" });
const CASES: ResultCases = Object.assign({}, ...Object.values(FILES));

function subscribe(listener: () => void) {
  window.addEventListener("hashchange", listener);
  return () => window.removeEventListener("hashchange", listener);
}

/**
 * One result at a time, as people see it: "#good", "#good/classic". With "/moment" at the end it opens
 * like a fresh one.
 */
export function ResultsPage() {
  const hash = useSyncExternalStore(subscribe, () => window.location.hash.slice(1));
  const [name = "", ...more] = decodeURIComponent(hash).split("/");
  const look = LOOK_NAMES.find((one) => more.includes(one)) ?? "unified";
  const shown = CASES[name];
  if (!shown) return <Contents />;

  wearLook(look, more.includes("moment"));
  return (
    <main className="results-page sv-column" key={hash}>
      {shown.draw()}
    </main>
  );
}

const Contents = () => (
  <main className="sv-column results-page__contents">
    <h1 className="sv-hero">Результаты</h1>
    {Object.entries(CASES).map(([name, { title }]) => (
      <p key={name}>
        <b>{title}</b>
        {LOOK_NAMES.map((look: Look) => (
          <a key={look} href={`#${name}/${look}`}>
            {look}
          </a>
        ))}
        <a href={`#${name}/unified/moment`}>moment</a>
      </p>
    ))}
  </main>
);
