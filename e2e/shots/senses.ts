/** What a person would notice, thing by thing. */
export type Look = Record<
  "text" | "field" | "choice" | "dialog" | "scroll" | "focus" | "microphone",
  string[]
>;

declare global {
  interface Window {
    senses: {
      /**
       * Starts the sampling and gives the look at that moment. Pair each call with endWatch(),
       * which clears the timer.
       */
      watch(): Look;
      /** Also gives the texts that were gone for a while. */
      endWatch(): { after: Look; blinks: string[] };
      setVisible(isVisible: boolean): void;
    };
  }
}

/** Runs in the page before the app, and before its clock is replaced. */
function install() {
  // Held from before the replacement, these two keep real time, so texts are still sampled while
  // the app's clock is stopped or run ahead.
  const every = setInterval.bind(window);
  const stop = clearInterval.bind(window);
  const tracks: MediaStreamTrack[] = [];
  // Undefined where the browser offers no media devices, as on insecure origins; then nothing is
  // wrapped and `microphone` stays empty.
  const devices = window.MediaDevices?.prototype;
  const open = devices?.getUserMedia;
  if (open) {
    // A plain function, since `this` has to reach the native method. A refused request rejects at
    // the await and adds no track.
    devices.getUserMedia = async function (...wish) {
      const stream = await open.apply(this, wish);
      tracks.push(...stream.getAudioTracks());
      return stream;
    };
  }

  // What is transparent or hidden is left out, but what is merely scrolled out of view still
  // counts.
  const shown = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].filter((one) =>
      one.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
    );
  const kindOf = (one: Element) => [one.localName, one.classList[0]].filter(Boolean).join(".");
  // Clocks run, so figures don't count.
  const plain = (text: string | null) => (text ?? "").replace(/\s+/g, " ").replace(/\d+/g, "#");
  // The label wins over the text, and figures are masked: "3 из 5" becomes "# из #".
  const nameOf = (one: Element) => plain(one.ariaLabel ?? one.textContent).trim();

  /** Each text in sight or further down, as it stands in one element. */
  function listTexts() {
    // Only an element's direct text nodes, otherwise each parent would repeat its children's
    // words.
    const own = (one: Element) =>
      [...one.childNodes].map((node) => (node instanceof Text ? node.data : "")).join("");
    return shown("body :not(script, style)")
      .map((one) => plain(own(one)).trim())
      .filter(Boolean);
  }

  const look = (): Look => ({
    text: listTexts(),
    field: shown("input, textarea, select").map((one) => {
      // The cast also covers textarea and select. These have no `checked`, but their `type`
      // doesn't match the pattern, so their value is taken.
      const { ariaLabel, name, type, checked, value } = one as HTMLInputElement;
      return `${ariaLabel ?? name}: ${/radio|checkbox/.test(type) ? checked : value}`;
    }),
    choice: shown(
      "[aria-checked=true], [aria-pressed=true], [aria-selected=true], [aria-expanded=true], details[open]",
    ).map(nameOf),
    dialog: shown("[role=dialog], [role=alertdialog]").map(kindOf),
    scroll: shown("*")
      .filter((one) => one.scrollTop > 8 || one.scrollLeft > 8)
      .map((one) => `${kindOf(one)} ${Math.round(one.scrollLeft)}, ${Math.round(one.scrollTop)}`),
    focus: [kindOf(document.activeElement ?? document.body)],
    microphone: tracks.some(({ readyState }) => readyState === "live") ? ["open"] : [],
  });

  let timer: ReturnType<typeof setInterval>;
  let missing = new Set<string>();
  window.senses = {
    watch() {
      const before = look();
      missing = new Set();
      // Compares with the first look only: a text that came later and went again isn't noted, nor
      // may a gap shorter than the 120 ms between samples be.
      timer = every(() => {
        const now = new Set(listTexts());
        for (const text of before.text) if (!now.has(text)) missing.add(text);
      }, 120);
      return before;
    },
    endWatch() {
      stop(timer);
      const after = look();
      // A blink was missing from some sample and is back at the end. What stayed away isn't one;
      // it shows as a difference between the two looks.
      return { after, blinks: [...missing].filter((text) => after.text.includes(text)) };
    },
    setVisible(isVisible) {
      if (window.sanvelStandin) return window.sanvelStandin.setActive(isVisible);
      const state = isVisible ? "visible" : "hidden";
      // Own properties on the document hide the prototype's getters. They are configurable so that
      // the next call can define them again, and set before the event so that its listeners read
      // the new state.
      Object.defineProperty(document, "visibilityState", { configurable: true, get: () => state });
      Object.defineProperty(document, "hidden", { configurable: true, get: () => !isVisible });
      document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
    },
  };
}

/** tsx names functions through a helper that pages lack. */
export const SENSES = `window.__name = (one) => one; (${install})();`;
