/*
 * Picks a badge for a file, with the MIME type going before the extension in the name. Sounds get
 * a fixed word, spreadsheets their extension or a word, and other files their extension or no
 * badge.
 */
import { SivoBadge } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

/** What kind of file it is, as far as its name and its MIME type tell. */
export function FileTag({
  name = "",
  type = ""
}: {
  readonly name?: string | undefined
  readonly type?: string | undefined
}) {
  // Takes up to eight word characters after the last dot: "notes.markdown" gives "markdown", while
  // "app.properties" gives nothing.
  const fileExtension = /\.(\w{1,8})$/.exec(name)?.[1]
  if (type.startsWith("audio/")) return <AudioFileBadge />
  if (/spreadsheet|excel|\bcsv\b/.test(type))
    return <SpreadsheetTag fileExtension={fileExtension} />
  // DefaultFileTag has no word to fall back on, so it is used only with an extension.
  return fileExtension ? <DefaultFileTag fileExtension={fileExtension} /> : null
}

export interface FileTagProps {
  /** Without the dot. */
  readonly fileExtension?: string | undefined
}

export function AudioFileBadge() {
  const t = useTranslations("Chat.file_display")
  return <SivoBadge color="neutral">{t("audio")}</SivoBadge>
}

export function SpreadsheetTag({ fileExtension }: FileTagProps) {
  const t = useTranslations("Chat.file_display")
  return <SivoBadge color="neutral">{fileExtension?.toUpperCase() || t("spreadsheet")}</SivoBadge>
}

export function DefaultFileTag({ fileExtension }: FileTagProps) {
  return <SivoBadge color="neutral">{fileExtension?.toUpperCase()}</SivoBadge>
}
