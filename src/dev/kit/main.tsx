import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import "../../ui/tokens.css";
import "../../ui/fonts.css";
import "../../ui/base.css";
import { KitPage } from "./KitPage";

// The sections show bare markup too, so the page brings the styles of every shared piece.
import.meta.glob("../../ui/*/**/*.css", { eager: true });

const root = document.getElementById("root");
if (root) {
  createRoot(root).render(
    <StrictMode>
      <KitPage />
    </StrictMode>,
  );
}
