/*
 * Asks the service for an export and turns its answer into something that can be saved. Content
 * given directly is packed into a Blob, a data address is unpacked into one, and another address
 * goes back as text for the caller to fetch. Failures are logged and end as undefined, except for
 * the codes in `userFacing`, which are thrown on to the caller.
 */
import type { CanvasExport } from "#shared/service/export.ts"
import { base64ToBytes } from "../../base/desktop-api/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { apiWithoutReact, extractProcedureErrorDetails } from "../../service/query/index.ts"
import { dataUrlToBlob } from "./dataUrlToBlob.ts"
import { EXPORT_METHODS, type ExportMethod } from "./exportTypes.ts"

/** A file, the address where one can be fetched, or nothing. */
export async function processExport(
  input: CanvasExport,
  exportMethod: ExportMethod,
  mimeType: string
): Promise<Blob | string | undefined> {
  try {
    const answer = await apiWithoutReact.export.exportMutation.mutate(input)
    if (!answer) return undefined
    const { data, dataUrl } = answer
    if (exportMethod === EXPORT_METHODS.PROCESS && data !== undefined) {
      // Workbook content arrives as base64 and has to become bytes first; other content goes into
      // the Blob as it came.
      const content = input.exportType === "xlsx" ? base64ToBytes(data) : data
      return new Blob([content], { type: mimeType })
    }
    if (!dataUrl) return undefined
    return /^data:/i.test(dataUrl) ? dataUrlToBlob(dataUrl, mimeType) : dataUrl
  } catch (error) {
    if (isCanvaExportUserFacingError(error)) throw error
    logFailure("Export processing failed:", error)
    return undefined
  }
}

const userFacing: ReadonlySet<string> = new Set(["PAYLOAD_TOO_LARGE", "TOO_MANY_REQUESTS"])

/** Whether somebody can do something about it. */
export const isCanvaExportUserFacingError = (error: unknown): boolean =>
  userFacing.has(extractProcedureErrorDetails(error)?.code ?? "")
