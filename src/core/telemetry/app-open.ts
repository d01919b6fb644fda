import { startParamHead } from "../start-param";
import { SHORT_ID } from "./events";
import { track } from "./queue";

type StartParam = string | null | undefined;

/** What brought somebody here, and to which part of the app. */
interface Attribution {
  entry: string;
  target?: string;
}

/** Kinds of links that carry an id behind one underscore; the id is nobody's business. */
const KINDS_WITH_ID = /^(lead|lm|challenge|topic|duel|login|link|event|faq|situation|course|n)_/;
const NO_PART_OF_THE_APP = ["login", "link", "duel"];

function startParamTarget(startParam: StartParam): string | undefined {
  const head = startParamHead(startParam).toLowerCase();
  const target = KINDS_WITH_ID.exec(head)?.[1] ?? head;
  return SHORT_ID.test(target) ? target : undefined;
}

/** `resolved` is what the server made of a tracked link, which itself says nothing. */
export function entryAttribution(
  startParam: StartParam,
  resolved?: StartParam,
  srcQuery?: string | null,
): Attribution {
  if (srcQuery === "week_sanvel") return describe("week_sanvel", startParam);
  if (!startParam) return { entry: "direct" };
  if (startParam.startsWith("n_")) return describe("bot_tracked", resolved);
  return describe(entryOf(startParam), startParam);
}

function entryOf(startParam: string): string {
  const target = startParamTarget(startParam);
  if (startParam.startsWith("site__")) return "site";
  if (target === "lead" || target === "lm") return "lead";
  if (/^(challenge|topic)_/.test(startParam)) return "friend";
  return target && !NO_PART_OF_THE_APP.includes(target) ? "bot_link" : "other";
}

function describe(entry: string, startParam: StartParam): Attribution {
  const target = startParamTarget(startParam);
  return target ? { entry, target } : { entry };
}

let isOpeningRecorded = false;

export function recordAppOpen(
  startParam: StartParam,
  resolved: StartParam,
  platform: "telegram" | "native",
): void {
  if (isOpeningRecorded) return;
  isOpeningRecorded = true;
  const src = new URLSearchParams(globalThis.window?.location?.search ?? "").get("src");
  track("app_open", { ...entryAttribution(startParam, resolved, src), platform });
}

/** The phone opened the app from a notification, which may happen many times. */
export const recordPushOpen = (route: string) =>
  track("app_open", { ...describe("push", route), platform: "native" });

/** Tells the server once which campaign a profile came from. `isCurrent`: the boot still counts. */
export function makeTrafficSourceReporter(
  send: (accessToken: string, source: string) => Promise<unknown>,
) {
  const reported = new Set<string>();
  return (profileId: string, accessToken: string, startParam: StartParam, isCurrent: boolean) => {
    if (!isCurrent || !startParam || !/^(site__|tga_)/.test(startParam)) return;
    const source = `${profileId} ${startParam}`;
    if (reported.has(source)) return;
    reported.add(source);
    send(accessToken, startParam).catch(() => {});
  };
}
