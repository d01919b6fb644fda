import { createHash, randomUUID } from "node:crypto";
import { type Call, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf, isSecretOf, newSecret } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";

interface Upload {
  /** The hash of the storage's own token. */
  token: string;
  mimeType: string;
  byteSize: number;
  checksumSha256: string;
  isStored: boolean;
  /** After that the address takes nothing any more. */
  opensUntil: number;
}

/** Too much for the state file: what people have sent goes with their account, or with a restart. */
const stored = new WeakMap<Upload, Buffer>();

/** The secrets of the addresses at which a file can be looked at, and when each runs out. */
const links = new WeakMap<Upload, { hash: string; until: number }[]>();
/** How long somebody has to begin sending a file. */
const ADDRESS_LIFE_MS = 10 * 60_000;
const LINK_LIFE_MS = 10 * 60_000;

/** From a device that can't work out a checksum. */
const NOT_COMPUTED = "0".repeat(64);

/** Files go straight to a storage, with a token of their own instead of the person's. */
export const uploads = defineFamily({
  name: "uploads",
  account: () => ({ files: {} as Record<string, Upload> }),
  routes(app, service) {
    const find = (c: Call): Upload => {
      const id = c.req.param("asset");
      const all = service.accounts().flatMap((one) => Object.entries(uploads.of(one).files));
      const [, file] = all.find(([assetId]) => assetId === id) ?? [];
      if (!file) refuse(403, "TOKEN_INVALID");
      const { token, link } = c.req.query();
      const isLinked =
        c.req.method === "GET" &&
        links.get(file)?.some(({ hash, until }) => until > service.now() && isSecretOf(hash, link));
      return isLinked || isSecretOf(file.token, token) ? file : refuse(403, "TOKEN_INVALID");
    };

    app.put("/v1/uploads/:asset", async (c) => {
      const file = find(c);
      if (service.now() > file.opensUntil) refuse(403, "TOKEN_EXPIRED");
      const bytes = Buffer.from(await c.req.arrayBuffer());
      const checksum = createHash("sha256").update(bytes).digest("hex");
      const isAsTold = file.checksumSha256 === NOT_COMPUTED || checksum === file.checksumSha256;
      if (bytes.length !== file.byteSize || !isAsTold) refuse(400, "FILE_CHANGED");
      stored.set(file, bytes);
      file.isStored = true;
      return c.json({ ok: true });
    });

    app.get("/v1/uploads/:asset", (c) => {
      const file = find(c);
      const bytes = stored.get(file) ?? refuse(404, "FILE_NOT_FOUND");
      const headers = { "content-type": file.mimeType, "x-content-type-options": "nosniff" };
      return new Response(new Uint8Array(bytes), { headers });
    });
  },
});

/** Makes room for a file that is about to come. The caller says which types may. */
export function openUpload(
  c: Call,
  service: Service,
  account: Account,
  body: object,
  types: string[],
) {
  const { mimeType, byteSize, checksumSha256 } = body as Partial<Upload>;
  const type = types.find((one) => one === mimeType) ?? refuse(400, "FILE_TYPE_INVALID");
  if (!byteSize || byteSize > 10 * 1024 * 1024) refuse(400, "FILE_SIZE_INVALID");
  if (!/^[\da-f]{64}$/.test(checksumSha256 ?? "")) refuse(400, "CHECKSUM_INVALID");

  const assetId = randomUUID();
  const token = newSecret();
  uploads.of(account).files[assetId] = {
    token: hashOf(token),
    mimeType: type,
    byteSize,
    checksumSha256: String(checksumSha256),
    isStored: false,
    opensUntil: service.now() + ADDRESS_LIFE_MS,
  };
  const uploadUrl = new URL(`/v1/uploads/${assetId}`, c.req.url).href;
  return { assetId, uploadUrl, token, mimeType: type, byteSize };
}

/** An address at which a page can show the file for a while. */
export function linkToUpload(c: Call, service: Service, account: Account, assetId: string) {
  const file = uploads.of(account).files[assetId] ?? refuse(404, "FILE_NOT_FOUND");
  const secret = newSecret();
  const until = service.now() + LINK_LIFE_MS;
  links.set(file, [...(links.get(file) ?? []), { hash: hashOf(secret), until }]);
  const url = new URL(`/v1/uploads/${assetId}?link=${secret}`, c.req.url).href;
  return { url, expiresAt: new Date(until).toISOString() };
}

/** Whether a file that somebody names is there, and their own. */
export const isOwnUpload = (account: Account, assetId: unknown) =>
  uploads.of(account).files[String(assetId)]?.isStored === true;

export function removeUpload(account: Account, assetId: string): void {
  delete uploads.of(account).files[assetId];
}
