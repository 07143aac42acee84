import { memo } from "react"
import { FileChips } from "./FileChips.tsx"
import type { PartProps } from "./PartProps.ts"

/** Files that the answer has made. */
export const FilesMessagePart = memo(function FilesMessagePart({ part }: PartProps<"files">) {
  return (
    <FileChips files={part.files.map(({ fileName: name, mimeType: type }) => ({ name, type }))} />
  )
})
