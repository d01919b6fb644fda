import { spawn } from "node:child_process";

/** Runs a tool of this project from node_modules, its output going where ours goes; true when it succeeded. */
export function run(tool: string, args: string[], env: NodeJS.ProcessEnv = {}): Promise<boolean> {
  return new Promise((resolve) => {
    const child = spawn("npx", ["--no-install", tool, ...args], {
      stdio: "inherit",
      // Windows finds npx only through its shell.
      shell: process.platform === "win32",
      env: { ...process.env, ...env },
    });
    child.on("error", () => resolve(false));
    child.on("exit", (code) => resolve(code === 0));
  });
}
