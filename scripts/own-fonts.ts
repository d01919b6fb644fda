import "../src/ui/fonts.css";

/**
 * Components are measured in the app's own letters: a machine's are as wide as they please, and a line
 * that breaks there would fail a test that is about something else. A test that loads no style sheet
 * would get the browser's own font.
 */
const style = document.createElement("style");
style.textContent = `html { font-family: "Source Sans 3 Variable" }`;
document.head.append(style);

// Before the first test draws: letters that come late would move what it measures.
await Promise.all(
  ["Source Sans 3 Variable", "Source Serif 4 Variable"].map((family) =>
    document.fonts.load(`16px "${family}"`, "Яa"),
  ),
);
