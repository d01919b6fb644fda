/*
 * Starts the client unless the page has already run an entry.
 */
import { runEntryOnce } from "./run-entry-once";
import { startClient } from "./start";

runEntryOnce(import.meta.url, startClient);
