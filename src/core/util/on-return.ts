/** Calls whenever the page comes back into sight. What is out of sight asks the server for nothing. */
export function onReturn(listener: () => void): () => void {
  const look = () => {
    if (!document.hidden) listener();
  };
  document.addEventListener("visibilitychange", look);
  return () => document.removeEventListener("visibilitychange", look);
}
