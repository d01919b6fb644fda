import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import "../ui/tokens.css";
import "../ui/fonts.css";
import "../ui/base.css";
import { HostPage } from "./HostPage";

const root = document.getElementById("root");
if (!root) throw new Error("Root element is missing");
createRoot(root).render(
  <StrictMode>
    <HostPage />
  </StrictMode>,
);
