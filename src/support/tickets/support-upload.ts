import { ask } from "../../api/endpoint";
import { asRecord, stringValue } from "../../api/readers";
import { compressSupportScreenshot } from "./screenshot/compress";

interface SupportUploadSlot {
  assetId: string;
  uploadUrl: string;
}

async function requestSupportUploadSlot(
  token: string,
  info: { mimeType: string; byteSize: number; checksumSha256: string; fileName: string },
): Promise<SupportUploadSlot> {
  const slot = asRecord(await ask(token, "POST /v1/support/upload-url", info));
  const assetId = stringValue(slot.assetId);
  const uploadUrl = stringValue(slot.uploadUrl);
  if (!assetId || !uploadUrl) throw new Error("SUPPORT_UPLOAD_INCOMPLETE");
  return { assetId, uploadUrl };
}

/** Gives the id under which a ticket or a reply can name the picture. */
export async function uploadSupportScreenshot(token: string, file: File): Promise<string> {
  const { blob, ...info } = await compressSupportScreenshot(file);
  const slot = await requestSupportUploadSlot(token, { ...info, byteSize: blob.size });
  // Straight to the storage, which must not get the member's token.
  const stored = await fetch(slot.uploadUrl, {
    method: "PUT",
    headers: { "Content-Type": info.mimeType },
    body: blob,
  });
  if (!stored.ok) throw new Error("UPLOAD_FAILED");
  return slot.assetId;
}
