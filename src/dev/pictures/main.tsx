/*
 * Mounts the pictures page in strict mode into the element with the id root, and does nothing
 * without one.
 */
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import "../../ui/tokens.css";
import "../../ui/fonts.css";
import "../../ui/base.css";
import { PicturesPage } from "./PicturesPage";

const root = document.getElementById("root");
if (root) {
  createRoot(root).render(
    <StrictMode>
      <PicturesPage />
    </StrictMode>,
  );
}
