import { unzipSync } from "fflate"
import {
  appendFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { gzipSync } from "node:zlib"
import { afterEach, beforeEach, expect, it } from "vitest"
import { scrubText } from "#shared/helpers/redaction/index.ts"
import type { DiagnosticExportJob } from "./DiagnosticExportJob.ts"
import { exportDiagnostics } from "./exportDiagnostics.ts"
import { stageEntry } from "./stageEntry.ts"

let folder: string
let logs: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "diagnostics-"))
  logs = join(folder, "logs")
  mkdirSync(logs)
  writeFileSync(join(logs, "main.log"), "started\n")
})
afterEach(() => rmSync(folder, { recursive: true }))

async function archiveOf(job: Partial<DiagnosticExportJob> = {}) {
  const archive = join(folder, "a.zip")
  const context = { environment: null, ui: null, appServerLogFile: null, session: null }
  const stagingFolder = join(folder, "staging")
  await exportDiagnostics({
    ...context,
    logsFolder: logs,
    warnings: [],
    stagingFolder,
    archive,
    ...job
  })
  const files = Object.entries(unzipSync(readFileSync(archive))).map(
    ([path, content]) => [path, Buffer.from(content).toString()] as const
  )
  const { "warnings.json": warnings = "[]", ...others } = Object.fromEntries(files)
  return { files: others, warnings: JSON.parse(warnings) as readonly string[] }
}

it("holds logs, session and context without their secrets, and names what is not there", async () => {
  const session = join(folder, "session")
  mkdirSync(join(session, "work"), { recursive: true })
  writeFileSync(join(session, "work", "plan.md"), "A plan")
  writeFileSync(
    join(session, "log.jsonl"),
    `{"env":[{"name":"API_KEY","value":"hunter2"}]}\n{"text":"hello"}\n`
  )
  writeFileSync(join(logs, "main.1.log"), "password=hunter2\n")
  writeFileSync(join(logs, "main.2.log.gz"), gzipSync("older\n"))
  writeFileSync(join(logs, "other.log"), "of another program\n")
  const { files, warnings } = await archiveOf({
    session: { sessionId: "s", path: join(session, "log.jsonl") },
    environment: { token: "hunter2", platform: "linux" },
    warnings: ["The interface did not answer"]
  })
  expect(files).toEqual({
    "desktop/main.log": "started\n",
    "desktop/main.1.log": "[REDACTED:password]\n",
    "desktop/main.2.log": "older\n",
    "session/log.jsonl": `{"env":[{"name":"API_KEY","value":"[REDACTED]"}]}\n{"text":"hello"}\n`,
    "desktop/environment.json": expect.not.stringContaining("hunter2"),
    "desktop/ui.json": "null"
  })
  expect(warnings).toEqual([
    "App-server log location is unavailable",
    "The interface did not answer"
  ])
})

const longLine = Buffer.alloc(3_000_000, "x")
it.each([
  {
    what: "half a line",
    content: "whole\npassword=hun",
    text: "whole\n",
    warning: "The last line has no end and is left out"
  },
  { what: "JSON without a line's end", content: `{"a":1}`, text: `{"a":1}\n` },
  {
    what: "zeros in a secret",
    content: "p\0a\0s\0s\0w\0o\0r\0d\0=\0a\0b\0c\0\n",
    text: "[REDACTED:password]\n"
  },
  {
    what: "an endless line",
    content: Buffer.concat([Buffer.from("a\n"), longLine, Buffer.from("\nb\n")]),
    text: "a\n[A long line is left out]\nb\n",
    warning: "Lines of more than 1000000 bytes are left out"
  },
  { what: "nothing", content: "", text: "" }
])("takes in a log with $what", async ({ content, text, warning }) => {
  writeFileSync(join(logs, "main.log"), content)
  const { files, warnings } = await archiveOf()
  expect(files["desktop/main.log"]).toBe(text)
  expect(warnings.slice(0, -1)).toEqual(warning ? [`desktop/main.log: ${warning}`] : [])
})

it("leaves out links, and compressed files that it cannot read whole", async () => {
  writeFileSync(join(folder, "id_rsa"), "mine")
  symlinkSync(join(folder, "id_rsa"), join(logs, "main.1.log"))
  writeFileSync(join(logs, "main.2.log.gz"), gzipSync(Buffer.alloc(50_000_000)))
  writeFileSync(join(logs, "main.3.log.gz"), gzipSync("cut").subarray(0, 15))
  writeFileSync(join(logs, "main.log.gz"), gzipSync("started\n"))
  const { files, warnings } = await archiveOf({ appServerLogFile: join(folder, "gone", "r.log") })
  expect(Object.keys(files)).toEqual([
    "desktop/main.log",
    "desktop/environment.json",
    "desktop/ui.json"
  ])
  expect(warnings.toSorted()).toEqual([
    "app-server/r.log: There is no such log",
    "desktop/main.1.log: Skipped, since it is a link or no file",
    "desktop/main.2.log.gz: Compressed file skipped: it cannot be inflated and scrubbed",
    "desktop/main.3.log.gz: Compressed file skipped: it cannot be inflated and scrubbed",
    "desktop/main.log.gz: Compressed file skipped: a plain copy exists beside it"
  ])
})

it("finds a secret of many lines wherever a large log is read in pieces", async () => {
  const key = Array.from({ length: 50 }, (_, line) => `${line}`.padStart(64, "kEy"))
  const secret = `-----BEGIN PRIVATE KEY-----\n${key.join("\n")}\n-----END PRIVATE KEY-----\n`
  const log = join(logs, "main.log")
  writeFileSync(log, "")
  for (let count = 0; count < 400; count++) {
    appendFileSync(
      log,
      `${"A line of a log\n".repeat(count % 17)}${secret}Authorization:\n  abc${count}\n`
    )
  }
  const { files } = await archiveOf()
  const text = files["desktop/main.log"]!
  expect(text === scrubText(readFileSync(log, "utf8"))).toBe(true)
  expect(text).not.toMatch(/kEy|abc/)
})

it.each(["../out.json", "/etc/out.json", "C:/out.json", String.raw`a\b.json`, "a/../../out", "."])(
  "refuses an entry at %s",
  async (path) => {
    const staging = join(folder, "staging")
    const staged = stageEntry({ kind: "json", path, value: 1 }, staging)
    await expect(staged).rejects.toMatchObject({ path, message: "Invalid archive entry path" })
    expect(readdirSync(folder)).toEqual(["logs"])
  }
)

it("stages for its owner alone", async () => {
  const staged = await stageEntry({ kind: "json", path: "a/b.json", value: "ä" }, folder)
  expect(staged).toEqual({ path: "a/b.json", bytes: 4 })
  const modeOf = (path: string) => statSync(join(folder, path)).mode & 0o777
  expect([modeOf("a"), modeOf("a/b.json")]).toEqual([0o700, 0o600])
})
