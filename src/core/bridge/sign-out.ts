import { createStore } from "../store";

type SignOut = () => unknown;

/** Signing out is offered only while somebody here knows how. */
const signOutHandler = createStore<SignOut | null>(null);

export const getSignOutHandler = signOutHandler.get;
export const subscribeSignOutHandler = signOutHandler.subscribe;

export function setSignOutHandler(handler: SignOut): () => void {
  signOutHandler.set(handler);
  return () => {
    if (signOutHandler.get() === handler) signOutHandler.set(null);
  };
}

/** What must happen while the account can still be reached, such as forgetting its push token. */
const tasks = new Set<() => Promise<unknown>>();

export function registerSignOutTask(task: () => Promise<unknown>): () => void {
  tasks.add(task);
  return () => {
    tasks.delete(task);
  };
}

/** Waits for the tasks, but not for ever: no connection may keep someone signed in. */
export async function runSignOutTasks(limitMs = 3000): Promise<void> {
  if (tasks.size === 0) return;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise((resolve) => {
    timer = setTimeout(resolve, limitMs);
  });
  await Promise.race([Promise.allSettled([...tasks].map(async (task) => task())), limit]);
  clearTimeout(timer);
}
