export const DIALOGS_COPY = {
  /** The way in, in the practice tab. */
  slot: { title: "Влияние и Отношения", text: "Трудные разговоры на работе и дома" },
} as const;
