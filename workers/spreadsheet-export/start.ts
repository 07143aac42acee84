import {
  countSpreadsheetFeatures,
  executeUniverExportWorkerRequest,
  type SpreadsheetFeatureCountRequest,
  type UniverExportAnswer,
  type UniverExportRequest
} from "#engines/spreadsheet/index.ts"

const { promise: hasStarted, resolve: start } = Promise.withResolvers<void>()
// Whoever waits for the lock learns that the worker has ended, however that came.
void navigator.locks.request(name, async () => {
  postMessage("started")
  start()
  await new Promise(() => {})
})

type Request = UniverExportRequest | SpreadsheetFeatureCountRequest

/** Each request brings the port for its answer: several workbooks may be on their way. */
addEventListener("message", async ({ data, ports: [port] }: MessageEvent<Request>) => {
  await hasStarted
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
