/*
 * Splits the files of an answer by whether they have an address: those without one become plain
 * chips, and the others follow as previews.
 */
import { memo } from "react"
import { DocumentPreviewElement } from "../../file-previews/DocumentPreviewElement.tsx"
import { FileChips } from "./FileChips.tsx"
import type { PartProps } from "./PartProps.ts"

/** Files that the answer has made. Those that have an address can be saved. */
export const FilesMessagePart = memo(function FilesMessagePart({ part }: PartProps<"files">) {
  // An empty address counts as none, so each file lands in exactly one of the two lists. Here the
  // address is also the React key, which two files with the same address would share.
  const stored = part.files.filter(({ url }) => url)
  const others = part.files.filter(({ url }) => !url)
  return (
    <>
      <FileChips files={others.map(({ fileName: name, mimeType: type }) => ({ name, type }))} />
      {stored.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {stored.map(({ fileName: name, mimeType: type, url }) => (
            <DocumentPreviewElement
              key={url}
              file={{ name, type }}
              url={url}
              surface="chat-message-grid"
            />
          ))}
        </div>
      )}
    </>
  )
})
