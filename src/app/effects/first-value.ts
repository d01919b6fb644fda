import type { Root } from "../root/root";

/** "attempt": a practice has begun; nothing: the server knows of a finished one. */
export function noteFirstValue(_root: Root, _kind?: "attempt"): void {}
