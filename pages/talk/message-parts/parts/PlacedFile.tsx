import type { ChunkOf } from "#shared/records/chat/index.ts"
import {
  DocumentPreviewElement,
  PictureWithActions,
  useOpenWorkAttachment
} from "../../files/index.ts"

/** A file in the middle of a text. It opens and saves as it does among the files of an answer. */
export function PlacedFile({ file }: { readonly file: ChunkOf<"file_url"> }) {
  const openWorkAttachment = useOpenWorkAttachment()
  const { fileName: name, mimeType: type, url } = file
  if (url && type?.startsWith("image")) {
    return (
      <PictureWithActions
        src={url}
        alt={name}
        fileName={name}
        className="max-h-60 rounded-card-md bg-muted"
      />
    )
  }
  return (
    <span className="inline-flex max-w-full align-middle">
      <DocumentPreviewElement file={{ name, type }} url={url} onOpen={openWorkAttachment} />
    </span>
  )
}
