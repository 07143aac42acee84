/*
 * Renames the fields of the part's files to those that the preview takes, and hands it the opener
 * for attachments; an empty list is passed on too.
 */
import { memo } from "react"
import { MultiFilesPreview, useOpenWorkAttachment } from "../../files/index.ts"
import type { PartProps } from "./PartProps.ts"

/** Files that the answer has made. */
export const FilesMessagePart = memo(function FilesMessagePart({ part }: PartProps<"files">) {
  const openWorkAttachment = useOpenWorkAttachment()
  const files = part.files.map(({ fileName: name, mimeType: type, url, size }) => ({
    name,
    type,
    url,
    size
  }))
  return <MultiFilesPreview files={files} onOpen={openWorkAttachment} />
})
