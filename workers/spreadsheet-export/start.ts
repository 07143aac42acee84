import {
  countSpreadsheetFeatures,
  executeUniverExportWorkerRequest,
  type SpreadsheetFeatureCountRequest,
  type UniverExportAnswer,
  type UniverExportRequest
} from "#engines/spreadsheet/index.ts"

type Request = UniverExportRequest | SpreadsheetFeatureCountRequest

addEventListener("message", ({ data, ports }: MessageEvent<Request>) => {
  if ("countedWorkbook" in data) {
    ports[0]?.postMessage(countSpreadsheetFeatures(data.countedWorkbook))
  } else void answer(data)
})

async function answer(request: UniverExportRequest): Promise<void> {
  try {
    const answered = await executeUniverExportWorkerRequest(request)
    send(answered, answered.status === "completed" ? [answered.data] : [])
  } catch (error) {
    // Its message may quote a cell.
    const errorName = error instanceof Error ? error.name : typeof error
    send({ status: "broken", errorName }, [])
  }
}

function send(answered: UniverExportAnswer, transfer: Transferable[]): void {
  postMessage(answered, { transfer })
}
