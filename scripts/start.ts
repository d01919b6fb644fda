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

async function startAtUsualPort() {
  try {
    return await start(USUAL_PORT);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "EADDRINUSE") throw error;
    console.log(`Port ${USUAL_PORT} is taken: this server takes a free one and keeps nothing.`);
    return start(0);
  }
}

const { PORT } = process.env;
const server = await (PORT ? start(Number(PORT)) : startAtUsualPort());
console.log(`
  Sanvel       ${server.url}/local/sign-in       as Анна, after two weeks of practice
  First run    ${server.url}/local/sign-in?new   as somebody new
  Signed out   ${server.url}
`);

for (const signal of ["SIGINT", "SIGTERM"] as const) {
  process.once(signal, async () => {
    await server.close();
    process.exit(0);
  });
}
