import type { BootstrapBundle } from "../../api/start/bootstrap";

/**
 * After a reload the phone's app starts from what it knew last. The fresh answer comes later and goes
 * to whoever shows this account, or waits until somebody does.
 */
type Receiver = (bundle: BootstrapBundle) => void;

const receivers = new Set<{ accountId: string; receive: Receiver }>();
let pending: { bundle: BootstrapBundle; accountId: string } | null = null;

export function publishResumeBundle(bundle: BootstrapBundle, accountId: string): void {
  const waiting = [...receivers].filter((receiver) => receiver.accountId === accountId);
  pending = waiting.length === 0 ? { bundle, accountId } : null;
  for (const { receive } of waiting) receive(bundle);
}

export function onResumeBundle(receive: Receiver, accountId: string): () => void {
  const receiver = { accountId, receive };
  receivers.add(receiver);
  const kept = pending;
  pending = null;
  if (kept?.accountId === accountId) receive(kept.bundle);
  return () => void receivers.delete(receiver);
}

/** The same state when nothing about the person has changed, so that nothing is drawn anew. */
export function mergeIdentityProfile<State extends { profile: { id: string } }>(
  state: State | null,
  profile: State["profile"] | null | undefined,
): State | null {
  if (!state || profile?.id !== state.profile.id) return state;
  if (JSON.stringify(profile) === JSON.stringify(state.profile)) return state;
  return { ...state, profile };
}
