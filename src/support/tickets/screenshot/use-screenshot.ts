import { useEffect, useRef, useState } from "react";
import { settleInSession } from "../../../core/session/hold-session";
import { uploadSupportScreenshot } from "../support-upload";
import { type UploadFailure, uploadFailureOf } from "./unfit-picture";

export interface Attachment {
  assetId: string;
  previewUrl: string | null;
}

/** The screenshot of a message being written. Its previews live as long as the view. */
export function useScreenshot(token: string, initial: Attachment | null = null) {
  const [attachment, setAttachment] = useState(initial);
  const [isUploading, setUploading] = useState(false);
  const [failure, setFailure] = useState<UploadFailure | null>(null);
  const [previews] = useState(() => new Set(initial?.previewUrl ? [initial.previewUrl] : []));
  const isShown = useRef(true);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // React may run the effect again at once, and the pictures are still needed then.
      queueMicrotask(() => {
        if (!isShown.current) for (const url of previews) URL.revokeObjectURL(url);
      });
    };
  }, [previews]);

  function remove() {
    const url = attachment?.previewUrl;
    if (url && previews.delete(url)) URL.revokeObjectURL(url);
    setAttachment(null);
  }

  async function pick(file: File) {
    setUploading(true);
    setFailure(null);
    const end = await settleInSession(token, () => uploadSupportScreenshot(token, file));
    if (!end || !isShown.current) return;
    setUploading(false);
    if (end.stage === "failed") return setFailure(uploadFailureOf(end.error));
    const previewUrl = URL.createObjectURL(file);
    previews.add(previewUrl);
    setAttachment({ assetId: end.data, previewUrl });
  }

  return {
    attachment,
    isUploading,
    failure,
    pick,
    remove,
    setFailure,
    /** It has left with a message, whose bubble still shows the preview. */
    detach: () => setAttachment(null),
    /** Another view takes the preview over, and releases it. */
    handOver: (previewUrl: string) => previews.delete(previewUrl),
  };
}

export type Screenshot = ReturnType<typeof useScreenshot>;
