/*
 * Shows a file as a button with its name and a tag for its kind, and saves the file on click. The
 * click hands the file, its url, the optional onOpen and the desktop and browser values to
 * saveDocument, whose outcome decides whether an error toast appears. While that runs, the button
 * is disabled and shows a loader in place of the file icon.
 */
import { useState } from "react"
import { useClientEnv } from "../../account/index.ts"
import { useDesktop } from "../../desktop-api/index.ts"
import { cn, IconFile, SivoLoader, toast } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { AudioFileBadge, DefaultFileTag, SpreadsheetTag } from "./fileTags.tsx"
import {
  getFilePreviewSurfaceClassName,
  type FilePreviewSurface
} from "./getFilePreviewSurfaceClassName.ts"
import { saveDocument, type OpenDocument, type PreviewedDocument } from "./saveDocument.ts"

export interface DocumentPreviewElementProps {
  readonly file: PreviewedDocument & { readonly type?: string | undefined }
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
  const reader = useDesktop().desktopApi
  const browserUrl = useClientEnv("ZIDOVA_BROWSER_URL")
  const [isBusy, setIsBusy] = useState(false)
  // An empty name falls back to the translated one too, which ?? would not do.
  const name = file.name || t("unnamed")
  const save = async (): Promise<void> => {
    setIsBusy(true)
    const outcome = await saveDocument({ file, url, onOpen, reader, browserUrl })
    setIsBusy(false)
    // Only "failed" raises the toast. Any other outcome ends quietly.
    if (outcome !== "failed") return
    toast.error({
      title: t("download_problem.download_failed.title"),
      description: t("download_problem.download_failed.cause")
    })
  }
  return (
    <button
      type="button"
      aria-label={t("download", { name })}
      disabled={isBusy}
      onClick={() => void save()}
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

function FileTag({ name, type = "" }: DocumentPreviewElementProps["file"]) {
  // Takes one to eight word characters after the last dot: "report.final.xlsx" gives "xlsx", while
  // "README" or a name that ends in a dot gives undefined.
  const fileExtension = /\.(\w{1,8})$/.exec(name ?? "")?.[1]
  if (type.startsWith("audio/")) return <AudioFileBadge />
  // The type is tested before the extension counts, so a file of type "text/csv" gets the
  // spreadsheet tag whatever its name says.
  if (/spreadsheet|excel|\bcsv\b/.test(type))
    return <SpreadsheetTag fileExtension={fileExtension} />
  // Without a type matched above and without an extension there is no tag at all.
  return fileExtension ? <DefaultFileTag fileExtension={fileExtension} /> : null
}
