/*
 * Turns the bytes of a PDF into a file and hands it to a viewer that is loaded on first use, with
 * a loader in the meantime.
 */
import { createLateComponent, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { usePreviewFile } from "../kit/usePreviewFile.ts"
import type { BytesPreviewProps } from "../PreviewProps.ts"
import type { PdfFileViewerProps } from "./PdfFileViewer.tsx"

/** With a library that reads PDFs, which few files need. */
const PdfViewer = createLateComponent<PdfFileViewerProps>(
  async () => (await import("./PdfViewer.tsx")).PdfViewer,
  SivoLoaderCentered
)

export function PdfFilePreview({ base64, digest, mimeType, ...props }: BytesPreviewProps) {
  const file = usePreviewFile(props.path, base64, digest, mimeType)
  // Another digest mounts a new viewer, so no zoom or place carries over.
  return <PdfViewer key={digest} {...props} file={file} />
}
