/*
 * Draws a file as a button of one line and leaves the click to `useDocumentSaving`, which gives it
 * the props of the button and tells when it is busy. Meanwhile a loader takes the place of the
 * icon.
 */
import { cn, IconFile, SivoLoader } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { FileTag } from "./fileTags.tsx"
import {
  getFilePreviewSurfaceClassName,
  type FilePreviewSurface
} from "./getFilePreviewSurfaceClassName.ts"
import type { OpenDocument, PreviewedDocument } from "./saveDocument.ts"
import { useDocumentSaving } from "./useDocumentSaving.ts"

export interface DocumentPreviewElementProps {
  readonly file: PreviewedDocument & { readonly type?: string | undefined }
  /**
   * May be absent when the file brings its own `data`; with neither of the two the button is
   * disabled.
   */
  readonly url?: string | undefined
  /** Is asked first, and may show the file elsewhere. */
  readonly onOpen?: OpenDocument | undefined
  readonly surface?: FilePreviewSurface | undefined
}

/** A file with its name and its kind. A click saves it. */
export function DocumentPreviewElement({
  file,
  url,
  onOpen,
  surface = "plain"
}: DocumentPreviewElementProps) {
  const t = useTranslations("Chat.file_display")
  const { isBusy, buttonProps } = useDocumentSaving({ file, url, onOpen })
  // An empty name is replaced too, which `??` would let through.
  const name = file.name || t("unnamed")
  // The order of the props counts: `buttonProps` can override the label and `disabled`, but not
  // the class name after them.
  return (
    <button
      type="button"
      aria-label={t("download", { name })}
      disabled={!(url || file.data)}
      {...buttonProps}
      className={cn(
        "flex h-9 max-w-full items-center gap-2 rounded-control px-2.5 text-start text-ui-sm",
        getFilePreviewSurfaceClassName(surface)
      )}
    >
      {isBusy ? (
        <SivoLoader size="sm" aria-hidden />
      ) : (
        <IconFile size={16} aria-hidden className="shrink-0 text-muted" />
      )}
      <span title={name} className="truncate">
        {name}
      </span>
      <FileTag {...file} />
    </button>
  )
}
