/*
 * Keeps what somebody agreed to and whether the bot may write to them, and deletes the account on
 * request. Consents are added to a history and not overwritten, so a later answer stands in front
 * of the earlier ones. The rule for what may enter that history is in noteConsent, which other
 * families can call too.
 */
import { isRecord, readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";

interface Consent {
  documentType: string;
  documentVersion: string;
  accepted: boolean;
  acceptedAt: string;
  source: "user" | "automatic";
}

const PAGE = 50;

export const account = defineFamily({
  name: "account",
  // Null until the person has answered, which is different from a refusal.
  account: () => ({
    /** Newest first: the first one of a document counts. */
    consents: [] as Consent[],
    botMayWrite: null as boolean | null,
  }),
  routes(app, service) {
    app.get("/v1/me/consents", (c) => {
      const { consents } = account.of(service.account(c));
      const { documentType } = c.req.query();
      // Without a documentType in the query the whole history counts as asked for.
      const isAsked = (consent: Consent) => !documentType || consent.documentType === documentType;
      return c.json({ items: consents.filter(isAsked).slice(0, PAGE) });
    });

    app.post("/v1/me/consents", async (c) => {
      const caller = service.account(c);
      const { documents, source } = await readBody(c);
      if (!Array.isArray(documents)) refuse(400, "DOCUMENTS_REQUIRED");

      for (const document of documents) {
        // An entry that isn't an object is read as an empty one, and so is refused below as
        // incomplete.
        const { documentType, documentVersion, accepted } = isRecord(document) ? document : {};
        if (typeof documentType !== "string" || typeof documentVersion !== "string") {
          refuse(400, "DOCUMENT_INCOMPLETE");
        }
        // Doubt goes to the weaker reading: anything but a literal true is stored as not accepted,
        // and any source but "user" as automatic.
        noteConsent(service, caller, {
          documentType,
          documentVersion,
          accepted: accepted === true,
          source: source === "user" ? "user" : "automatic",
        });
      }
      return c.json({ ok: true });
    });

    app.post("/v1/me/bot-write-access", async (c) => {
      const own = account.of(service.account(c));
      const { result } = await readBody(c);
      if (result !== "allowed" && result !== "denied") refuse(400, "RESULT_UNKNOWN");
      own.botMayWrite = result === "allowed";
      return c.json({ ok: true });
    });

    app.post("/v1/me/account/delete", async (c) => {
      const { id } = service.account(c);
      const { confirm } = await readBody(c);
      // The word has to be sent in the body, so a bare call to this address deletes nothing.
      if (confirm !== "delete") refuse(400, "CONFIRMATION_REQUIRED");
      service.deleteAccount(id);
      return c.json({ deleted: true });
    });
  },
});

export function noteConsent(
  service: Service,
  caller: Account,
  consent: Omit<Consent, "acceptedAt">,
): void {
  const { consents } = account.of(caller);
  // Looks at the type and not at the version: once somebody has refused a document in person, an
  // automatic acceptance of a newer version is dropped as well.
  const isDecided = consents.some(
    ({ documentType, source }) => documentType === consent.documentType && source === "user",
  );
  // Phone apps accept everything at their first start. Nobody's own answer gives way to that.
  if (consent.source === "automatic" && isDecided) return;
  // Added at the front, because readers take the first entry of a document as the current one.
  consents.unshift({ ...consent, acceptedAt: service.isoNow() });
}
