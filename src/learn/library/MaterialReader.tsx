/*
 * Opens a document in the PDF reader, whose code is loaded on demand, and turns the reader's
 * events into library progress and a share report. LateViewer gets the title and onClose as well,
 * beside the message for a failed load.
 */
import { Suspense } from "react";
import { prefetch } from "../../api/endpoint";
import { reportShareXp } from "../../api/late";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { LateViewer } from "../viewers/LateViewer";
import { isCompletedMaterial } from "./material";
import type { Library } from "./use-library";

/**
 * Exported so that other code can work with the same import that the component below uses.
 */
export const materialReader = preloadableImport(() => import("../viewers/PdfReaderSheet"));
const PdfReaderSheet = createLateComponent(materialReader, (code) => code.PdfReaderSheet);

interface MaterialReaderProps {
  material: KnowledgeItem;
  library: Library;
  accessToken: string;
  onClose: () => void;
}

/** A material that is a document. */
export function MaterialReader({ material, library, accessToken, onClose }: MaterialReaderProps) {
  // Also covers an empty title, which ?? would let through.
  const title = material.title || "Книга";
  // Marking by hand sends this each time, while reaching the last page sends it only for a
  // material not yet completed.
  const complete = () => void library.markMaterialProgress(material.id, "completed");
  return (
    <LateViewer
      of={PdfReaderSheet}
      failed="PDF не открылся. Проверьте интернет."
      sheet={{ title, onClose }}
    >
      <Suspense>
        <PdfReaderSheet
          open
          readerV1
          title={title}
          contentUnitId={material.id}
          accessToken={accessToken}
          progressStatus={material.progressStatus}
          onClose={onClose}
          onShared={() => prefetch(() => reportShareXp(accessToken))}
          onMarkStudied={complete}
          onReachedEnd={() => !isCompletedMaterial(material) && complete()}
        />
      </Suspense>
    </LateViewer>
  );
}
