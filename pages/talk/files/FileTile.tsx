/*
 * Draws a document as an upright button with its icon, name, kind and size. The file, its address
 * and `onOpen` go to `useDocumentSaving`, which returns the props for the click and whether it is
 * busy.
 */
import { IconFile, IconTable, SivoLoader } from "../../base/design-system/index.ts"
import { useTranslations, useFormatFileSize } from "../../base/i18n/index.ts"
import { FileTag } from "./fileTags.tsx"
import type { PreviewedFile } from "./MultiFilesPreview.tsx"
import type { OpenDocument } from "./saveDocument.ts"
import { useDocumentSaving } from "./useDocumentSaving.ts"

export interface FileTileProps {
  readonly file: PreviewedFile
  readonly onOpen: OpenDocument
}

/** A document as a sheet of paper with its name on it. As high as its row. */
export function FileTile({ file, onOpen }: FileTileProps) {
  const t = useTranslations("Chat.file_display")
  const formatSize = useFormatFileSize()
  const { isBusy, buttonProps } = useDocumentSaving({ file, url: file.url, onOpen })
  const { name, type = "", size } = file
  // "text/csv" and "application/vnd.ms-excel" get the table, "application/pdf" and a missing type
  // the plain sheet. The word boundaries keep "csv" from matching inside a longer word.
  const Icon = /spreadsheet|excel|\bcsv\b/.test(type) ? IconTable : IconFile
  // Without an address the button is disabled. A size of 0 is left out like an unknown one.
  return (
    <button
      type="button"
      aria-label={t("download", { name })}
      disabled={!file.url}
      {...buttonProps}
      className="flex h-full w-44 flex-col items-start rounded-card-md border border-default bg-card p-3 text-start text-ui-sm transition-colors enabled:hover:border-darker"
    >
      {isBusy ? (
        <SivoLoader size="sm" aria-hidden />
      ) : (
        <Icon size={16} aria-hidden className="shrink-0 text-muted" />
      )}
      <span title={name} className="mt-2 line-clamp-2 font-medium wrap-anywhere">
        {name}
      </span>
      <span className="mt-auto flex items-center gap-2 text-ui-xs text-subtle">
        <FileTag name={name} type={type} />
        {size !== undefined && size > 0 && formatSize(size)}
      </span>
    </button>
  )
}
