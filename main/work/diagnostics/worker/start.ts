// A process that makes one archive of diagnostics. The main process ends it.
import { setFlagsFromString } from "node:v8"
import { parentPort } from "../../../../desktop-shell/helpers/parentPort.ts"
import type { DiagnosticExportJob } from "./DiagnosticExportJob.ts"
import { exportDiagnostics } from "./exportDiagnostics.ts"

// Each piece of a log is rubbish right after its turn. The memory would grow before any of it is taken away.
setFlagsFromString("--optimize-for-size")
const port = parentPort()
port.once("message", async (job) => {
  await exportDiagnostics(job as DiagnosticExportJob)
  port.post("written")
})
