/*
 * Starts the page of entries without a server. The session, the replaced fetch and the looks are
 * set before the first render, so components find them in place from the start.
 */
import { createRoot } from "react-dom/client";
import "../../ui/tokens.css";
import "../../ui/fonts.css";
import "../../ui/base.css";
import "../../app/frame/AppFrame.css";
import "../../app/frame/Screen.css";
import { setCurrentSession } from "../../core/session/scope";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { EntriesPage } from "./EntriesPage";
import { SELF_INTRO_STATS } from "./SelfIntroEntry";

setCurrentSession({
  provider: "telegram",
  accountId: "entries",
  accessToken: "entries",
  expiresIn: 3600,
});

// No server stands behind this page.
const pageFetch = window.fetch;
// Only addresses with "/v1/" are answered here; others, such as assets, go to the real fetch.
// Statistics get the sample, and the rest get empty lists.
window.fetch = async (call, init) => {
  const address = String(call instanceof Request ? call.url : call);
  if (!address.includes("/v1/")) return pageFetch(call, init);
  if (address.includes("/entry-stats")) return Response.json(SELF_INTRO_STATS);
  return Response.json({ blocks: [], items: [] });
};

const looks = { trainer_entry_v2: true, trainer_entry_v11: true, trainer_entry_v3: true };
// Read once at load, so changing the look takes a reload.
setTrainerLooks({ ...looks, trainer_entry_v3: !window.location.hash.includes("classic") });

const root = document.getElementById("root");
if (root) createRoot(root).render(<EntriesPage />);
