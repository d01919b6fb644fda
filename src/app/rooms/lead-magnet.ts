import { ask } from "../../api/endpoint";
import { asRecord, stringValue } from "../../api/readers";

/** The material that an advertisement promised. Until the library brings its own, patient way to ask. */
export async function resolveLeadMagnetWithRetry(token: string, leadId: string) {
  const id = encodeURIComponent(leadId);
  const { contentUnitId, kind } = asRecord(await ask(token, `GET /v1/me/lead-magnets/${id}`));
  return { contentUnitId: stringValue(contentUnitId), kind: stringValue(kind) };
}
