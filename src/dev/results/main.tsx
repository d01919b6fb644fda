import { createRoot } from "react-dom/client";
import "../../ui/tokens.css";
import "../../ui/fonts.css";
import "../../ui/base.css";
import { ResultsPage } from "./ResultsPage";

// Nobody is signed in here: votes are taken by the page.
const serverFetch = window.fetch;
window.fetch = async (call, init) => {
  const { helpful } = JSON.parse(String(init?.body ?? "{}"));
  if (helpful === undefined) return serverFetch(call, init);
  return Response.json({ rating: { helpful, ratedAt: new Date().toISOString() } });
};

const root = document.getElementById("root");
// Not in strict mode, which would let a result make its entrance twice.
if (root) createRoot(root).render(<ResultsPage />);
