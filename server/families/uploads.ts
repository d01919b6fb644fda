import { createHash, randomBytes, randomUUID } from "node:crypto";
import { type Call, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Account } from "../state";

interface Upload {
  token: string;
  mimeType: string;
  byteSize: number;
  checksumSha256: string;
  isStored: boolean;
}

/** Too much for the state file: what people have sent is gone after a restart. */
const stored = new Map<string, Buffer>();

/** Files go straight to a storage, with a token of their own instead of the person's. */
export const uploads = defineFamily({
  name: "uploads",
  account: () => ({ files: {} as Record<string, Upload> }),
  routes(app, service) {
    const find = (c: Call) => {
      const id = c.req.param("asset") ?? "";
      const file = service.accounts().flatMap((account) => uploads.of(account).files[id] ?? [])[0];
      if (!file || file.token !== c.req.query("token")) refuse(403, "TOKEN_INVALID");
      return { id, file };
    };

    app.put("/v1/uploads/:asset", async (c) => {
      const { id, file } = find(c);
      const bytes = Buffer.from(await c.req.arrayBuffer());
      const checksum = createHash("sha256").update(bytes).digest("hex");
      if (bytes.length !== file.byteSize || checksum !== file.checksumSha256) {
        refuse(400, "FILE_CHANGED");
      }
      stored.set(id, bytes);
      file.isStored = true;
      return c.json({ ok: true });
    });

    app.get("/v1/uploads/:asset", (c) => {
      const { id, file } = find(c);
      const bytes = stored.get(id) ?? refuse(404, "FILE_NOT_FOUND");
      const headers = { "content-type": file.mimeType, "x-content-type-options": "nosniff" };
      return new Response(new Uint8Array(bytes), { headers });
    });
  },
});

/** Makes room for a file that is about to come. The caller says which types may. */
export function openUpload(c: Call, account: Account, body: object, types: string[]) {
  const { mimeType, byteSize, checksumSha256 } = body as Partial<Upload>;
  const type = types.find((one) => one === mimeType) ?? refuse(400, "FILE_TYPE_INVALID");
  if (!byteSize || byteSize > 10 * 1024 * 1024) refuse(400, "FILE_SIZE_INVALID");
  if (!/^[\da-f]{64}$/.test(checksumSha256 ?? "")) refuse(400, "CHECKSUM_INVALID");

  const assetId = randomUUID();
  const token = randomBytes(24).toString("base64url");
  const file = { token, mimeType: type, byteSize, checksumSha256: String(checksumSha256) };
  uploads.of(account).files[assetId] = { ...file, isStored: false };
  const uploadUrl = new URL(`/v1/uploads/${assetId}`, c.req.url).href;
  return { assetId, uploadUrl, token, mimeType: type, byteSize };
}

/** Whether a file that somebody names is there, and their own. */
export const isOwnUpload = (account: Account, assetId: unknown) =>
  uploads.of(account).files[String(assetId)]?.isStored === true;
