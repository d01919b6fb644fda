import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { getRequestListener } from "@hono/node-server";
import { type Handler, Hono } from "hono";
import { compress } from "hono/compress";
import { cors } from "hono/cors";
import { etag } from "hono/etag";
import { type Api, answerError, type ServerEnv } from "./answers";
import { builtClient, type ClientFiles, clientInDevelopment } from "./client-files";
import { controls } from "./controls";
import { families } from "./families";
import { keyedAnswers } from "./keyed-answers";
import { withMessengerLinks } from "./messenger-links";
import { answerAsWeb } from "./native-paths";
import { pictures } from "./pictures";
import { readyMember } from "./ready-member";
import { Service } from "./service";
import { standinTools } from "./standin-tools";
import { newState } from "./state";
import { keepStateFile, readStateFile } from "./state-file";
import { fromThisMachineOnly } from "./this-machine";
import { Traffic } from "./traffic";

export interface ServerOptions {
  /** 0 takes any free port. */
  port: number;
  /** Where the state outlives a run; without it everything begins anew. */
  stateFile?: string;
  /** The client to serve: from its sources, from `dist/`, or none, for tests of the calls alone. */
  client?: "dev" | "built";
  /** Where a built client lies, if not in `dist/`. */
  folder?: string;
  /** Signs the messenger's start data. */
  botToken?: string;
}

export interface RunningServer {
  /** "http://127.0.0.1:4180" */
  url: string;
  /**
   * Resolves when connections have ended and the state file's keeper has finished, so a next run
   * can read the file.
   */
  close(): Promise<void>;
}

const SERVICE_PATHS = ["/v1/*", "/v2/*", "/health", "/live", "/share/*", "/media/*"];

export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { port, stateFile, botToken = "1000000001:local-bot" } = options;
  const service = new Service(
    (stateFile && (await readStateFile(stateFile))) || newState(),
    botToken,
  );
  // Asks for the state anew each time, because `reset` puts another object in its place.
  const keeper = stateFile ? keepStateFile(stateFile, () => service.state) : undefined;
  const traffic = new Traffic(() => service.isoNow());
  if (options.client === "dev") await readyMember(service);
  const server = createServer();
  const client = await openClient(options, server);
  // A function, because with port 0 the real port is known only once the server listens.
  const origin = () => `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  const app: Api = new Hono<ServerEnv>();
  const services = serviceCalls(service, traffic);
  const local = controls(service, traffic, origin);
  if (client) {
    const { standinPages } = await import("../standins/pages");
    local.route("/", standinPages(standinTools(service, client.page)));
  }
  // Hands the call to an app with its own error and 404 answers, so an unknown service path gets
  // JSON and not the client's page. Reads report a change too, since a GET may also alter the
  // state.
  const answerWith = (part: Api): Handler<ServerEnv> => {
    return async (c) => {
      const answer = await part.fetch(c.req.raw, c.env);
      keeper?.changed();
      return answer;
    };
  };
  for (const path of SERVICE_PATHS) app.all(path, answerWith(services));
  app.all("/local/*", answerWith(local));

  if (client) {
    if (options.client === "built") app.use(compress());
    app.use(etag());
    if (options.client === "dev") app.use(pictures());
    // The browser may keep the page but must ask before using it again; the etag then spares
    // sending an unchanged one.
    const sendPage: Handler<ServerEnv> = async (c) => {
      c.header("cache-control", "no-cache");
      return c.html(withMessengerLinks(await client.page(c.req.path)));
    };
    // Comes before the client's files, so that the root page passes through `sendPage` first.
    app.get("/", sendPage);
    app.use(client.files);
    app.get("*", (c, next) => {
      // "/assets/app.js" looks like a file and gets 404 when missing, while "/today" is left to
      // the client's own routing and gets the page.
      const isFile = /\.\w+$/.test(c.req.path) && c.req.path !== "/index.html";
      return isFile ? c.notFound() : sendPage(c, next);
    });
  }

  server.on("request", getRequestListener(app.fetch, { overrideGlobalObjects: false }));
  async function close() {
    traffic.close();
    await client?.close();
    await new Promise((resolve) => {
      server.close(resolve);
      // `close` alone would wait for calls still in progress, such as one held back by a fault.
      server.closeAllConnections();
    });
    await keeper?.close();
  }
  try {
    await listen(server, port);
  } catch (error) {
    // The caller gets no `close` when the port can't be taken, so the client has to be ended here.
    await client?.close();
    throw error;
  }
  return { url: origin(), close };
}

function serviceCalls(service: Service, traffic: Traffic): Api {
  const calls = newApi();
  for (const family of families) family.routes(calls, service);

  const api = newApi();
  // The stand-ins of messenger and phone shell are pages of this machine too.
  api.use(fromThisMachineOnly);
  api.use(
    cors({
      // Browsers refuse a "*" together with credentials, so the caller's own origin is sent back.
      origin: (origin) => origin,
      credentials: true,
      exposeHeaders: ["date", "retry-after", "x-sanvel-via", "x-sanvel-analysis-timed"],
    }),
  );
  api.use(async (c, next) => {
    await next();
    // Gives the client the server's clock, which may have been moved, in place of the machine's
    // time.
    c.header("date", new Date(service.now()).toUTCString());
  });
  // The log comes first so that it also sees calls that a fault answers. Kept answers come last,
  // so a fault's answer isn't stored under the call's key and a retry can succeed.
  api.use(traffic.log, traffic.fail, keyedAnswers(service));
  api.route("/", calls);
  api.all("/:version/native/*", answerAsWeb(calls));
  return api;
}

function newApi(): Api {
  const api: Api = new Hono<ServerEnv>();
  api.onError(answerError);
  api.notFound((c) => c.json({ error: "NOT_FOUND" }, 404));
  return api;
}

async function openClient(
  { client, folder }: ServerOptions,
  server: Server,
): Promise<ClientFiles | undefined> {
  if (client === "dev") return clientInDevelopment(server);
  return client === "built" ? builtClient(folder) : undefined;
}

/** Only this machine reaches the server. */
function listen(server: Server, port: number): Promise<void> {
  return new Promise((resolve, reject) => {
    // A port in use is reported as an event and not through the callback, so without this the
    // error would go unhandled.
    server.once("error", reject);
    server.listen(port, "127.0.0.1", resolve);
  });
}
