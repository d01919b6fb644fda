import { sha256Hex } from "../../../core/util/sha256-hex";
import { UnfitPictureError } from "./unfit-picture";

const LONGER_SIDE_PX = 1600;
const JPEG_QUALITY = 0.82;
/** Decoded, a picture takes four bytes a pixel; beyond this a phone may end the page over it. */
const MAX_PIXELS = 40_000_000;

export interface CompressedScreenshot {
  blob: Blob;
  mimeType: "image/jpeg";
  checksumSha256: string;
  fileName: string;
}

export async function compressSupportScreenshot(file: File): Promise<CompressedScreenshot> {
  const blob = await shrinkToJpeg(await decode(file));
  return {
    blob,
    mimeType: "image/jpeg",
    checksumSha256: await sha256Hex(await blob.arrayBuffer()),
    fileName: `${file.name.replace(/\.[^.]*$/, "") || "screenshot"}.jpg`,
  };
}

async function decode(file: File): Promise<ImageBitmap> {
  if ((await countPixels(file)) > MAX_PIXELS) throw new UnfitPictureError("too-large");
  try {
    return await createImageBitmap(file);
  } catch {
    throw new UnfitPictureError(file.type.startsWith("image/") ? "broken" : "no-picture");
  }
}

/** An image element knows its size from the file's head, without decoding it. 0 when it doesn't. */
function countPixels(file: File): Promise<number> {
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = image.onerror = () => {
      URL.revokeObjectURL(image.src);
      resolve(image.naturalWidth * image.naturalHeight);
    };
    image.src = URL.createObjectURL(file);
  });
}

async function shrinkToJpeg(bitmap: ImageBitmap): Promise<Blob> {
  const scale = Math.min(1, LONGER_SIDE_PX / Math.max(bitmap.width, bitmap.height));
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(1, Math.round(bitmap.width * scale));
  canvas.height = Math.max(1, Math.round(bitmap.height * scale));
  try {
    const context = canvas.getContext("2d");
    if (!context) throw new Error("CANVAS_UNAVAILABLE");
    // In a JPEG what is transparent turns black, and dark text on it is lost.
    context.fillStyle = "#fff";
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  } finally {
    bitmap.close();
  }
  const blob = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, "image/jpeg", JPEG_QUALITY),
  );
  if (!blob) throw new Error("COMPRESS_FAILED");
  return blob;
}
