/*
 * Turns the base64 bytes of a picture into a file and shows it, keyed by digest so that new
 * content starts fitted and undamaged.
 */
import { usePreviewFile } from "../kit/usePreviewFile.ts"
import type { BytesPreviewProps } from "../PreviewProps.ts"
import { PictureView } from "./PictureView.tsx"

export function ImageFilePreview({ base64, digest, mimeType, ...props }: BytesPreviewProps) {
  const file = usePreviewFile(props.path, base64, digest, mimeType)
  return <PictureView key={digest} {...props} file={file} />
}
