import { createRoot } from "react-dom/client";
import "../ui/tokens.css";
import "../ui/fonts.css";
import "../ui/base.css";
import { ResultsPage } from "./ResultsPage";

const root = document.getElementById("root");
// Not in strict mode, which would let a result make its entrance twice.
if (root) createRoot(root).render(<ResultsPage />);
