import { useState } from "react"
import { toast } from "../../base/design-system/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useClientEnv } from "../../service/account/index.ts"
import { saveDocument, type DocumentSaving } from "./saveDocument.ts"

/** Saves a file, or opens it elsewhere, and says when that did not work. */
export function useDocumentSaving(document: Pick<DocumentSaving, "file" | "url" | "onOpen">) {
  const t = useTranslations("Chat.file_display.download_problem.download_failed")
  const reader = useDesktop().desktopApi
  const browserUrl = useClientEnv("ZIDOVA_BROWSER_URL")
  const [isBusy, setIsBusy] = useState(false)
  const save = async (): Promise<void> => {
    if (isBusy) return
    setIsBusy(true)
    const outcome = await saveDocument({ ...document, reader, browserUrl })
    setIsBusy(false)
    if (outcome === "failed") toast.error({ title: t("title"), description: t("cause") })
  }
  // A button that were disabled meanwhile would lose the focus.
  return { isBusy, buttonProps: { "aria-busy": isBusy, onClick: () => void save() } }
}
