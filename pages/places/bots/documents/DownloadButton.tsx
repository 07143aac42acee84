/*
 * Offers content that is already in memory as a download, through a blob URL that serves as the
 * link of the button.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useBlobUrl, type BlobContent } from "../../../bots/documents/index.ts"

interface DownloadButtonProps {
  readonly content: BlobContent
  readonly mimeType: string
  readonly fileName: string
}

/** Saves a file that is here already. */
export function DownloadButton({ content, mimeType, fileName }: DownloadButtonProps) {
  const t = useTranslations("Bots.open_document")
  const url = useBlobUrl(content, mimeType)
  // Without a URL there is nothing to link to, so no button is shown.
  if (url === null) return null
  return (
    <SivoButton variant="secondary" size="sm" href={url} download={fileName}>
      {t("download")}
    </SivoButton>
  )
}
