// The page brings the tokens and the fonts itself, for its first frame.
import "../ui/base.css";
import { runEntryOnce } from "./run-entry-once";
import { startClient } from "./start";

runEntryOnce(import.meta.url, startClient);
