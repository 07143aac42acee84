import { useEffect, useState } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { useSendAnalytics } from "../../../service/query/index.ts"
import { loadSpreadsheet, type SpreadsheetLoad } from "../reading/loadSpreadsheet.ts"
import type { ShownWorkbook } from "../saving/SpreadsheetAutosave.ts"

const SPREADSHEET_PREVIEW_LOAD = "spreadsheet.preview_load"

/** Reads a file whenever there is another one. Null while it is read, and before there is any. */
export function useSpreadsheetLoad(file: ShownWorkbook | null): SpreadsheetLoad | null {
  const locale = useLocale()
  // In another language only the next file is read: this one has been edited since.
  const readFile = useSivoStableCallback((shown: ShownWorkbook) => loadSpreadsheet(shown, locale))
  const send = useSendAnalytics()
  const [settled, setSettled] = useState<{ file: ShownWorkbook; load: SpreadsheetLoad }>()
  useEffect(() => {
    if (!file) return undefined
    let isCurrent = true
    const start = performance.now()
    const read = async (): Promise<void> => {
      const load = await readFile(file)
      if (!isCurrent) return
      setSettled({ file, load })
      send("sendEventToDatalake", {
        name: SPREADSHEET_PREVIEW_LOAD,
        properties: {
          status: load.status,
          source: file.source,
          ...(load.status === "refused" && { reason: load.reason }),
          ...load.metrics,
          durationMs: Math.round(performance.now() - start)
        }
      })
    }
    void read()
    return () => {
      isCurrent = false
    }
  }, [file, readFile, send])
  return settled?.file === file ? settled.load : null
}
