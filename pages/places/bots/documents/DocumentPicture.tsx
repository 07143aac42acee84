import { useBlobUrl, useOpenDocument } from "../../../bots/documents/index.ts"

interface DocumentPictureProps {
  /** Among the documents. Null for one from elsewhere. */
  readonly path: string | null
  readonly src: string
  readonly alt: string
}

/** A picture that lies beside its document. Those from elsewhere are only named: reading loads nothing. */
export function DocumentPicture({ path, src, alt }: DocumentPictureProps) {
  if (path !== null) return <PictureBeside path={path} src={src} alt={alt} />
  return src.startsWith("data:image/") ? (
    <img src={src} alt={alt} />
  ) : (
    <PictureName src={src} alt={alt} />
  )
}

interface PictureWords {
  readonly src: string
  readonly alt: string
}

const PictureName = ({ src, alt }: PictureWords) => <span className="text-muted">{alt || src}</span>

function PictureBeside({ path, ...words }: PictureWords & { readonly path: string }) {
  const picture = useOpenDocument(path)
  const body = picture.kind === "ready" && picture.body.kind === "image" ? picture.body : null
  const url = useBlobUrl(body && { ...body, kind: "base64" }, body?.mimeType ?? "")
  return url ? <img src={url} alt={words.alt} className="max-w-full" /> : <PictureName {...words} />
}
