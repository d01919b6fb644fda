import { test } from "../journey.ts";
import { App, type Host } from "./app.ts";
import { inspector, type State } from "./inspect.ts";
import { onlooker } from "./meanwhile.ts";
import type { Size } from "./sizes.ts";

interface Setup {
  /** "classic" has every newer look switched off. */
  preset?: "newest" | "classic";
  /** For everybody, on top of the preset. */
  flags?: Record<string, boolean>;
  /** Where `asAnna` and `asNewMember` open the app. */
  host?: Host;
  /** Today in Moscow, for the server and the page alike. */
  time?: string;
  /** Names of controls that are meant to begin otherwise than their words. */
  fixedNames?: RegExp[];
  /** What comes or goes with time alone, though nobody does anything. */
  passing?: RegExp[];
}

/** A state is the way to it from the one above, or that way and what must be in view there. */
type States = Record<string, State | State["reach"]>;

/**
 * Goes through the states in turn, photographs each and checks it:
 *
 *     walk("notes", { host: "messenger", flags: { notes_v2: true } }, {
 *       notes: (app) => app.asAnna(),
 *       "notes-new": { reach: (app) => app.sheet("Новая заметка"), main: "Сохранить" },
 *     });
 *
 * States that only the running app knows are given by a function.
 */
export function walk(name: string, setup: Setup, states: States | ((app: App) => Promise<States>)) {
  const { preset, flags, host = "browser", time = "15:00", fixedNames = [], passing = [] } = setup;
  test(name, async ({ page, server }, { project }) => {
    const look =
      project.name === "meanwhile"
        ? await onlooker(page, passing)
        : await inspector(page, name, project.name as Size, fixedNames);
    const app = new App(page, server, host);
    if (preset) await server.reset(preset);
    if (flags) await server.setFlags({ flags });
    await page.clock.install();
    await app.setMoscowTime(time);

    const faults: string[] = [];
    const table = typeof states === "function" ? await states(app) : states;
    for (const [state, way] of Object.entries(table)) {
      const found = await look(app, state, typeof way === "function" ? { reach: way } : way).catch(
        (error) => {
          // The way may be lost because of them.
          error.message = [...faults, error.message].join("\n");
          throw error;
        },
      );
      faults.push(...found.map((fault) => `${state}: ${fault}`));
    }
    // Without a stack: where this was thrown tells nothing.
    if (faults.length > 0) throw Object.assign(new Error(faults.join("\n")), { stack: "" });
  });
}
