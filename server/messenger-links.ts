/**
 * On a desk there is no messenger that links could open. Those of the client's page lead to its stand-ins
 * instead: to the bot's page, and to the app in the messenger's frame.
 */
const SCRIPT = `
const standIn = (address) => {
  const { protocol, hostname, searchParams: query } = new URL(address, location);
  if (protocol !== "https:" || hostname !== "t.me") return;
  if (query.has("start")) return "/local/bot?start=" + encodeURIComponent(query.get("start"));
  return "/local/messenger?startParam=" + encodeURIComponent(query.get("startapp") ?? "");
};
addEventListener("click", (event) => {
  const link = event.target.closest?.("a[href]");
  const page = link && standIn(link.href);
  if (!page) return;
  event.preventDefault();
  open(page, link.target || "_self");
});
globalThis.navigation?.addEventListener("navigate", (event) => {
  const page = event.cancelable && standIn(event.destination.url);
  if (!page) return;
  event.preventDefault();
  location.assign(page);
});`;

export const withMessengerLinks = (page: string) =>
  page.replace(/<head[^>]*>/i, (head) => `${head}<script>{${SCRIPT}}</script>`);
