import { useMemo } from "react"
import { blobOf, pathBeside, useBlobUrl, useOpenDocument } from "../../../bots/documents/index.ts"

interface DocumentPictureProps {
  /** Of the document that shows it. */
  readonly document: string
  readonly src: string
  readonly alt: string
}

/** A picture that lies beside its document. Those from elsewhere are only named: reading loads nothing. */
export function DocumentPicture({ document, src, alt }: DocumentPictureProps) {
  const path = pathBeside(document, src)
  const name = <span className="text-muted">{alt || src}</span>
  if (path === null) return src.startsWith("data:image/") ? <img src={src} alt={alt} /> : name
  return <PictureBeside path={path} alt={alt} />
}

function PictureBeside({ path, alt }: { readonly path: string; readonly alt: string }) {
  const picture = useOpenDocument(path)
  const body = picture.kind === "ready" && picture.body.kind === "image" ? picture.body : null
  const url = useBlobUrl(useMemo(() => body && blobOf(body), [body]))
  return url ? (
    <img src={url} alt={alt} className="max-w-full" />
  ) : (
    <span className="text-muted">{alt || path}</span>
  )
}
