import { appendFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { type Bench, timed } from "#scripts/measure.ts"
import { scrubText } from "#shared/helpers/redaction/index.ts"
import { startHelper } from "../../../desktop-shell/helpers/startHelper.ts"
import type { DiagnosticExportJob } from "./worker/DiagnosticExportJob.ts"

const ordinary = readFileSync("shared/helpers/redaction/fixtures/ordinary.log", "utf8")
const megabyte = ordinary.repeat(Math.ceil(1_000_000 / ordinary.length))

/** Exports so much log with the built worker. Gives the most memory that it had, in MB. */
async function exportLogs(megabytes: number): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), "diagnostics-"))
  const logsFolder = join(folder, "logs")
  mkdirSync(logsFolder)
  for (let count = 0; count < megabytes; count++) {
    appendFileSync(join(logsFolder, "main.log"), megabyte)
  }
  const worker = startHelper("dist/main/diagnostics.js", { name: "diagnostics" })
  try {
    worker.post({
      logsFolder,
      appServerLogFile: null,
      session: null,
      environment: null,
      ui: null,
      warnings: [],
      stagingFolder: join(folder, "staging"),
      archive: join(folder, "archive.zip")
    } satisfies DiagnosticExportJob)
    await new Promise((resolve, reject) => {
      worker.on("message", resolve).on("error", reject)
    })
    const status = readFileSync(`/proc/${worker.pid}/status`, "utf8")
    return Number(/^VmHWM:\s*(\d+)/m.exec(status)?.[1]) / 1024
  } finally {
    worker.kill()
    rmSync(folder, { recursive: true })
  }
}

const scrubLineByLine = (megabytes: number) => () =>
  timed(() => {
    for (let count = 0; count < megabytes; count++) {
      for (const line of megabyte.split("\n")) scrubText(line)
    }
  })

export default [
  {
    name: "export 200 MB of logs",
    measure: () => timed(() => exportLogs(200)),
    limit: { times: 1.3, of: scrubLineByLine(200) },
    runs: 1
  },
  {
    name: "export twice the logs",
    measure: () => timed(() => exportLogs(40)),
    limit: { times: 2.2, of: () => timed(() => exportLogs(20)) },
    runs: 1
  },
  {
    name: "more memory for 200 MB of logs",
    unit: "MB",
    measure: async () => (await exportLogs(200)) - (await exportLogs(0)),
    limit: 60,
    runs: 1
  }
] satisfies Bench[]
