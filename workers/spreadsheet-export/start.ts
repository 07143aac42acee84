import {
  countSpreadsheetFeatures,
  executeUniverExportWorkerRequest,
  type SpreadsheetFeatureCountRequest,
  type UniverExportAnswer,
  type UniverExportRequest
} from "#engines/spreadsheet/index.ts"

type Request = UniverExportRequest | SpreadsheetFeatureCountRequest

/** Each request brings the port for its answer: several workbooks may be on their way. */
addEventListener("message", ({ data, ports: [port] }: MessageEvent<Request>) => {
  if (!port) return
  if ("countedWorkbook" in data) {
    port.postMessage(countSpreadsheetFeatures(data.countedWorkbook))
  } else void answer(data, port)
})

async function answer(request: UniverExportRequest, port: MessagePort): Promise<void> {
  const send = (answered: UniverExportAnswer, transfer: Transferable[] = []): void =>
    port.postMessage(answered, transfer)
  try {
    const answered = await executeUniverExportWorkerRequest(request)
    send(answered, answered.status === "completed" ? [answered.data] : [])
  } catch (error) {
    // Its message may quote a cell.
    const errorName = error instanceof Error ? error.name : typeof error
    send({ status: "broken", errorName })
  }
}
