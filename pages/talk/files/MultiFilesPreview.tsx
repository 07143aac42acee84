import { cn } from "../../base/design-system/index.ts"
import { DocumentPreviewElement } from "./DocumentPreviewElement.tsx"
import { FileTile } from "./FileTile.tsx"
import { PictureWithActions } from "./PictureWithActions.tsx"
import type { OpenDocument } from "./saveDocument.ts"

export interface PreviewedFile {
  readonly name: string
  /** A MIME type, or "image". */
  readonly type?: string | undefined
  /** Empty or absent until it is stored. */
  readonly url?: string | undefined
  /** In bytes. */
  readonly size?: number | undefined
}

export interface MultiFilesPreviewProps {
  readonly files: readonly PreviewedFile[]
  readonly onOpen: OpenDocument
  /** "row" shows large previews that scroll sideways, "grid" small ones below each other. */
  readonly layout?: "row" | "grid"
  readonly className?: string | undefined
}

/** The files of a message. A click enlarges a picture, and opens anything else. */
export function MultiFilesPreview({
  files,
  onOpen,
  layout = "row",
  className
}: MultiFilesPreviewProps) {
  if (files.length === 0) return null
  const isRow = layout === "row"
  return (
    <ul
      className={cn(
        "flex gap-2",
        // The ring of the focus needs room inside of what scrolls.
        isRow ? "-m-1 h-32 overflow-x-auto p-1" : "flex-wrap items-end",
        className
      )}
    >
      {files.map((file, index) => (
        <li
          // Two files may have one name.
          // oxlint-disable-next-line react/no-array-index-key
          key={index}
          className={cn("max-w-full", isRow && "h-full shrink-0")}
        >
          {file.url && file.type?.startsWith("image") ? (
            <PictureWithActions
              src={file.url}
              alt={file.name}
              fileName={file.name}
              className="h-30 w-auto max-w-60 rounded-card-md border border-default bg-muted object-cover"
            />
          ) : isRow ? (
            <FileTile file={file} onOpen={onOpen} />
          ) : (
            <DocumentPreviewElement
              file={file}
              url={file.url}
              onOpen={onOpen}
              surface="chat-message-grid"
            />
          )}
        </li>
      ))}
    </ul>
  )
}
