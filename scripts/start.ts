/** The app on a desk: client, local server and stand-ins in one process, on one address. */
import { startServer } from "../server/start";

const USUAL_PORT = 4180;

/** The port guards the file: two servers never write into the same one. */
function stateFileOf(port: number): string | undefined {
  if (port === 0) return undefined;
  return port === USUAL_PORT ? ".local/state.json" : `.local/state-${port}.json`;
}

const start = (port: number) =>
  startServer({
    port,
    client: "dev",
    stateFile: stateFileOf(port),
    botToken: process.env.BOT_TOKEN,
  });

/** A port that was asked for by name is never swapped for another. */
async function startAt(askedPort: string | undefined) {
  const port = askedPort ? Number(askedPort) : USUAL_PORT;
  try {
    return await start(port);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "EADDRINUSE") throw error;
    if (askedPort) {
      console.error(`Port ${port} is taken: name another in PORT, or leave PORT out.`);
      process.exit(1);
    }
    console.log(`Port ${port} is taken: this server takes a free one and keeps nothing.`);
    return start(0);
  }
}

const server = await startAt(process.env.PORT);
console.log(`
  Sanvel       ${server.url}/local/sign-in       as Анна, after two weeks of practice
  First run    ${server.url}/local/sign-in?new   as somebody new
  Signed out   ${server.url}/local/sign-out      the site's door

  The coach here hears nothing. A recording gets a prepared transcript: its quotes and scores
  are not about what you said. A written answer is read, by simple rules.
`);

for (const signal of ["SIGINT", "SIGTERM"] as const) {
  process.once(signal, async () => {
    await server.close();
    process.exit(0);
  });
}
