/** Calls whenever the page is hidden or left. Some web views say only one of the two. */
export function onPageLeft(call: () => void): () => void {
  const callIfHidden = () => {
    if (document.hidden) call();
  };
  window.addEventListener("pagehide", call);
  document.addEventListener("visibilitychange", callIfHidden);
  return () => {
    window.removeEventListener("pagehide", call);
    document.removeEventListener("visibilitychange", callIfHidden);
  };
}
