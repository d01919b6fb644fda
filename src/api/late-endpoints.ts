/* One piece of code, loaded with the first call of any of it. */
export * from "./account/account";
export * from "./account/reminders";
export { rateCoachAnalysis } from "./coach/coach";
export * from "./coach/history";
export * from "./home/content";
export * from "./learn/knowledge-items";
export * from "./practice/completion";
