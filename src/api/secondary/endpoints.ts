/* One piece of code, loaded with the first call of any of it. */
export * from "./account";
export * from "./coach";
export * from "./content";
export * from "./knowledge";
export * from "./practice";
export * from "./reminders";
