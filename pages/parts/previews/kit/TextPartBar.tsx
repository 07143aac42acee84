import { useFormatFileSize, useTranslations } from "../../../base/i18n/index.ts"
import type { PreviewProps } from "../PreviewProps.ts"
import { PartBar } from "./PartBar.tsx"

export interface TextPartBarProps extends Pick<PreviewProps, "openOutside"> {
  /** From the beginning of the file. Nothing is said of a whole one. */
  readonly shownBytes: number | undefined
}

/** Stands under a text that is too long to be shown whole. */
export function TextPartBar({ shownBytes, openOutside }: TextPartBarProps) {
  const t = useTranslations("Previews")
  const formatSize = useFormatFileSize()
  if (shownBytes === undefined) return null
  return (
    <PartBar openOutside={openOutside}>
      {t("text_truncated", { size: formatSize(shownBytes) })}
    </PartBar>
  )
}
