/** Answers true when it has opened what was asked for. */
type SupportEntryListener = () => boolean;

/** How long home's bell may take to appear and still answer. */
const REQUEST_VALID_MS = 10_000;

const listeners = new Set<{ open: SupportEntryListener }>();
let requestedAt: number | null = null;

/** Somebody came for the notifications or for an answer from support. */
export function requestSupportEntry(): void {
  requestedAt = Date.now();
  const isTaken = [...listeners].some(({ open }) => open());
  if (isTaken) requestedAt = null;
}

export function onSupportEntryRequest(open: SupportEntryListener): () => void {
  const entry = { open };
  listeners.add(entry);
  const isWaiting = requestedAt !== null && Date.now() - requestedAt <= REQUEST_VALID_MS;
  if (isWaiting && open()) requestedAt = null;
  return () => void listeners.delete(entry);
}
