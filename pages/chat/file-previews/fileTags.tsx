/*
 * Small neutral badges that name a file's kind. Audio shows a translated word, the others the
 * file's extension in capitals.
 */
import { SivoBadge } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"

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
  // "csv" shows as "CSV". A missing or empty extension falls back to the translated word.
  return <SivoBadge color="neutral">{fileExtension?.toUpperCase() || t("spreadsheet")}</SivoBadge>
}

export function DefaultFileTag({ fileExtension }: FileTagProps) {
  return <SivoBadge color="neutral">{fileExtension?.toUpperCase()}</SivoBadge>
}
