import "../window";
import { DESK_EVENT, type HostCall } from "../desk";
import type { MessengerStandin } from "../messenger/bridge";
import { SIGN_IN_ANSWERS } from "../shell/accounts";
import type { LaunchAction, PushRoute, ShellStandin } from "../shell/plugins";

/** The phone around the page, and what a hand can do to it. */

type Standin = MessengerStandin | ShellStandin;

/**
 * The cast hides a null: a selector that matches nothing fails later, where the element is first
 * used.
 */
const find = <T extends HTMLElement>(selector: string) => document.querySelector(selector) as T;
const phone = find(".phone");
const header = find(".phone__header");
const page = find<HTMLIFrameElement>(".phone__page");
const backButton = find<HTMLButtonElement>("[data-press=back]");
const mainButton = find<HTMLButtonElement>("[data-press=main]");
const controls = find(".controls");
const log = find(".log");

const LAUNCH_ACTIONS: LaunchAction[] = ["today", "warmup", "quickTake", "devices"];
const PUSH_ROUTES: PushRoute[] = ["today", "practice", "notifications", "support", "courses"];

const ANSWERS = ["granted", "denied"] as const;
const PERMISSIONS = ["undetermined", ...ANSWERS] as const;
const SWITCH = ["on", "off"] as const;

/** A laptop's window is lower than a phone: the page keeps its size, and is shown smaller. */
function fitWindow() {
  const { marginTop } = getComputedStyle(document.body);
  const room = innerHeight - 2 * Number.parseFloat(marginTop);
  // The zoom goes back to 1 first, so that the height is measured at full size and not as the last
  // fit left it. With 660 pixels of room and a phone of 844 the zoom becomes 0.78; with more room
  // than needed it stays 1.
  phone.style.zoom = "1";
  phone.style.zoom = String(Math.min(1, room / phone.offsetHeight));
}
addEventListener("resize", fitWindow);
fitWindow();

let followed: Standin | undefined;
let shownCalls = 0;

// The page may load itself anew at any time, and its host with it.
setInterval(() => {
  const standin = page.contentWindow?.sanvelStandin;
  if (!standin || standin === followed) return;
  followed = standin;
  shownCalls = 0;
  log.replaceChildren();
  page.contentWindow?.addEventListener(DESK_EVENT, () => show(standin));
  controls.replaceChildren(...controlsOf(standin));
  // The page may have made calls before the listener was attached; this draws them at once instead
  // of at the next change.
  show(standin);
}, 200);

backButton.onclick = () => followed?.pressBack();
mainButton.onclick = () => followed?.host === "messenger" && followed.pressMainButton();

function controlsOf(standin: Standin): HTMLElement[] {
  const common = [
    button("Turn", () => {
      // Turning can change the height of the phone, so it has to be fitted again.
      phone.classList.toggle("is-turned");
      fitWindow();
    }),
    button("Background", () => standin.setActive(false)),
    button("Foreground", () => standin.setActive(true)),
  ];
  if (standin.host === "messenger") {
    // Each press puts one more refusal in the line for that name: two presses refuse the next two
    // calls. The bridge takes any value but true as a no.
    const refuse = (name: string) => () => standin.desk.answerNext(name, { value: false });
    return [
      ...common,
      button("Full screen", () => standin.setFullscreen(!standin.state.fullscreen)),
      button("Refuse next writing request", refuse("requestWriteAccess")),
      button("Refuse next download", refuse("downloadFile")),
    ];
  }
  return [
    ...common,
    button("Back", () => standin.pressBack()),
    button("Record button", () => void standin.pressRecordButton()),
    button("Say…", () => standin.say(prompt("What the recogniser hears") ?? "")),
    button("Recorded 75 s", () => standin.leaveQuickTake(75)),
    button("Close the app", () => standin.close()),
    button("Killed, opened again", () => standin.reloadAfterKill()),
    button("Too old", () => void refuseVersion()),
    choice("a sign-in", "signs in", SIGN_IN_ANSWERS, (answer) => standin.answerSignIn(answer)),
    choice("questions", "granted", ANSWERS, (answer) => standin.answerQuestions(answer)),
    ...(["push", "microphone", "speech"] as const).map((name) =>
      choice(name, standin.allowed()[name], PERMISSIONS, (value) =>
        standin.allow({ [name]: value }),
      ),
    ),
    choice("live activities", standin.allowed().liveActivities ? "on" : "off", SWITCH, (value) =>
      standin.allow({ liveActivities: value === "on" }),
    ),
    ...LAUNCH_ACTIONS.map((action) => button(`Launch: ${action}`, () => standin.launch(action))),
    ...PUSH_ROUTES.map((route) => button(`Push: ${route}`, () => standin.tapPush(route))),
  ];
}

/** The server's next answer is that this app has to be updated. */
function refuseVersion() {
  // Read from the address of the frame itself, not of the page inside it. Without the parameter
  // the body says "ios-hybrid".
  const platform = new URLSearchParams(location.search).get("platform") ?? "ios";
  const body = {
    error: "CLIENT_UPGRADE_REQUIRED",
    platform: `${platform}-hybrid`,
    minVersion: "2.0.0",
    storeUrl: "https://store.example/sanvel",
  };
  return fetch("/local/faults", {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ path: "/v1/native/*", status: 426, body }),
  });
}

function button(label: string, press: () => void): HTMLButtonElement {
  const element = document.createElement("button");
  element.type = "button";
  element.textContent = label;
  element.onclick = press;
  return element;
}

function choice<Value extends string>(
  label: string,
  chosen: string,
  values: readonly Value[],
  choose: (value: Value) => void,
): HTMLElement {
  const select = document.createElement("select");
  select.append(...values.map((value) => new Option(value, value, false, value === chosen)));
  select.onchange = () => choose(select.value as Value);
  const element = document.createElement("label");
  element.append(`${label} `, select);
  return element;
}

function show(standin: Standin) {
  // A change without a new call adds no line, because the slice is then empty. With 3 lines drawn
  // and 5 calls logged, calls 4 and 5 are put on top, the newest first.
  for (const call of standin.desk.calls.slice(shownCalls)) log.prepend(logLine(call));
  shownCalls = standin.desk.calls.length;
  page.style.visibility = standin.state.closed ? "hidden" : "";
  // The rest reads fields that the messenger's state has; the narrowing by `host` is what lets the
  // compiler accept them.
  if (standin.host !== "messenger") return;

  const { state } = standin;
  header.hidden = false;
  header.style.background = state.fullscreen ? "none" : state.headerColor;
  phone.classList.toggle("is-fullscreen", state.fullscreen);
  backButton.textContent = state.backVisible ? "‹" : "✕";
  mainButton.hidden = !state.mainButton.is_visible;
  mainButton.disabled = !state.mainButton.is_active;
  // Progress covers the text but doesn't replace it in the state, so the text returns when
  // progress ends.
  mainButton.textContent = state.mainButton.progress ? "…" : state.mainButton.text;
  mainButton.style.background = state.mainButton.color;
  mainButton.style.color = state.mainButton.text_color;
}

function logLine({ name, args, at }: HostCall): HTMLElement {
  const line = document.createElement("li");
  // `at` is in milliseconds: 1234 is shown as 1.2 s. Using `textContent` keeps whatever the client
  // passed from being read as markup.
  line.textContent = `${(at / 1000).toFixed(1)} s  ${name} `;
  const detail = document.createElement("code");
  detail.textContent = args.map((arg) => JSON.stringify(arg)).join(", ");
  line.append(detail);
  return line;
}
