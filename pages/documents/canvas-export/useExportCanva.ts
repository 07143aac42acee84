import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast, type SivoToastContent } from "../../base/design-system/index.ts"
import { downloadBlobFile, downloadUrlFile, toFileName } from "../../base/downloads/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { createCanvaFile, type PrintText } from "./createCanvaFile.ts"
import { EXPORT_METHODS, type ExportItem } from "./exportTypes.ts"
import { processExport } from "./processExport.ts"
import { resolveExportReference, type ExportTarget } from "./resolveExportReference.ts"

export interface CanvaExport {
  readonly isExporting: boolean
  /**
   * Saves the document, with all that has been typed, as a file, or tells why there is none. Resolves to
   * whether there is one.
   */
  readonly exportCanva: (canva: CanvasRecord, item: ExportItem) => Promise<boolean>
}

export function useExportCanva(target: ExportTarget, printText: PrintText): CanvaExport {
  const t = useTranslations("Chat.canvas.export")
  const [isExporting, setIsExporting] = useState(false)
  const exportCanva = async (canva: CanvasRecord, item: ExportItem): Promise<boolean> => {
    setIsExporting(true)
    const filename = `${toFileName(canva.title)}.${item.extension}`
    const cancellation = new AbortController()
    const { signal } = cancellation
    const endNotice = showNoticeLater({
      title: t("making", { name: filename }),
      actions: [{ children: t("cancel"), onClick: () => cancellation.abort() }]
    })
    signal.addEventListener("abort", endNotice)
    try {
      const file = await Promise.race([
        makeFile(target, canva, item, printText, signal),
        // Not all that it asks can be called back.
        rejectOnAbort(signal)
      ])
      if (file === undefined) throw new Error("The export has made no file")
      if (typeof file === "string") downloadUrlFile({ href: file, filename })
      else downloadBlobFile({ blob: file, filename })
      return true
    } catch {
      if (!signal.aborted) toast.error(t("failed"))
      return false
    } finally {
      endNotice()
      setIsExporting(false)
    }
  }
  return { isExporting, exportCanva }
}

/** Most files are there before anybody wonders. */
const NOTICE_DELAY_MS = 1000

/** Gives the function that takes it away. */
function showNoticeLater(content: SivoToastContent): () => void {
  const id = crypto.randomUUID()
  const timer = setTimeout(
    () => toast.loading(content, { id, duration: Infinity }),
    NOTICE_DELAY_MS
  )
  return () => {
    clearTimeout(timer)
    toast.dismiss(id)
  }
}

const rejectOnAbort = (signal: AbortSignal): Promise<never> =>
  new Promise((_, reject) => signal.addEventListener("abort", () => reject(signal.reason as Error)))

async function makeFile(
  target: ExportTarget,
  canva: CanvasRecord,
  item: ExportItem,
  printText: PrintText,
  signal: AbortSignal
): Promise<Blob | string | undefined> {
  const served =
    item.method === EXPORT_METHODS.LOCAL ? undefined : await askService(target, canva, item)
  const { readDeck } = target
  return served ?? (await createCanvaFile(canva, item, printText, { readDeck, signal }))
}

/** Undefined where the service has no file, or not the last words. The app then makes one by itself. */
const askService = (target: ExportTarget, canva: CanvasRecord, item: ExportItem) =>
  resolveExportReference(target, canva)
    .then((reference) =>
      processExport({ ...reference, exportType: item.kind }, item.method, item.mimeType)
    )
    .catch(() => undefined)
