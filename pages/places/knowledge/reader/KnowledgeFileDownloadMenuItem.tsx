/*
 * Offers the download of a file as a menu item or as a button. Both get their click handler from
 * the same hook, which fetches the file, hands its bytes on to be saved under the file's name, and
 * shows a message if any of that fails.
 */
import {
  IconDownload,
  SivoButton,
  SivoDropdownMenuItem,
  toast
} from "../../../base/design-system/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getKnowledgeBaseFileName } from "../../../parts/knowledge/index.ts"

export interface KnowledgeFileDownloadProps {
  readonly filePath: string
  readonly url: string
}

export function KnowledgeFileDownloadMenuItem(file: KnowledgeFileDownloadProps) {
  const t = useTranslations("Knowledge.reader")
  const download = useDownload(file)
  return (
    <SivoDropdownMenuItem icon={IconDownload} onClick={download}>
      {t("download")}
    </SivoDropdownMenuItem>
  )
}

/** For what can only be downloaded. */
export function KnowledgeFileDownloadButton(file: KnowledgeFileDownloadProps) {
  const t = useTranslations("Knowledge.reader")
  return (
    <SivoButton variant="secondary" icon={IconDownload} onClick={useDownload(file)}>
      {t("download")}
    </SivoButton>
  )
}

/**
 * The handler returns nothing, so the promise is dropped on purpose. The catch covers a failed
 * request, a refused status and a body that breaks off alike.
 */
function useDownload({ filePath, url }: KnowledgeFileDownloadProps): () => void {
  const t = useTranslations("Knowledge.reader")
  return () =>
    void saveFile(url, getKnowledgeBaseFileName(filePath)).catch(() =>
      toast.error(t("download_error"))
    )
}

async function saveFile(address: string, name: string): Promise<void> {
  // A relative address is resolved against the page: "/files/a" gets the page's origin and is
  // fetched with credentials. An absolute address keeps its own origin.
  const url = new URL(address, location.href)
  // Only the service itself may know who asks.
  const credentials = url.origin === location.origin ? "include" : "omit"
  const response = await fetch(url, { credentials })
  // fetch also resolves for a status such as 404. Without this check the body of the error would
  // be saved as if it were the file.
  if (!response.ok) throw new Error(`ZidoVA download failed with ${response.status}`)
  downloadBlobFile({ blob: await response.blob(), filename: name })
}
