import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { HostPage } from "./HostPage";

const root = document.getElementById("root");
if (!root) throw new Error("Root element is missing");
createRoot(root).render(
  <StrictMode>
    <HostPage />
  </StrictMode>,
);
