/*
 * Picks the texts of the greeting and the introduction, one by one, from the layout's "greeting"
 * block or else from the defaults kept here.
 */
import type { HomeLayoutBlock } from "../../api/home/home";
import { trimmedValue } from "../../api/readers";

const DEFAULTS = {
  subtitle: "Короткие упражнения для речи каждый день",
  introBody: "Короткое знакомство с Sanvel — затем откроется главная.",
  introLeadBody: "Короткое знакомство — затем откроем материал.",
  introFinishLabel: "Начать упражнение",
  introLeadFinishLabel: "К материалу",
  notifyLabel: "Уведомления",
  supportLabel: "Поддержка",
} as const;

/**
 * The keys come from DEFAULTS, so a text added there must also be returned below, or the types no
 * longer fit.
 */
export type HomeGreetingCopy = Record<keyof typeof DEFAULTS, string>;

/** The server may word the greeting and the introduction anew; what it leaves out stays. */
export function homeGreetingCopy(layout: readonly HomeLayoutBlock[]): HomeGreetingCopy {
  // The first greeting block counts. Without one the config is empty and all texts are the
  // defaults.
  const config = layout.find(({ key }) => key === "greeting")?.config ?? {};
  // With supportLabel " Помощь " as the only text in the config, that label becomes "Помощь" and
  // the other six stay as they are above.
  const textOf = (name: keyof HomeGreetingCopy) => trimmedValue(config[name]) ?? DEFAULTS[name];
  return {
    subtitle: textOf("subtitle"),
    introBody: textOf("introBody"),
    introLeadBody: textOf("introLeadBody"),
    introFinishLabel: textOf("introFinishLabel"),
    introLeadFinishLabel: textOf("introLeadFinishLabel"),
    notifyLabel: textOf("notifyLabel"),
    supportLabel: textOf("supportLabel"),
  };
}
