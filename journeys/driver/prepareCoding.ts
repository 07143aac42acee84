import { execFileSync } from "node:child_process"
import { mkdirSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { OskaApp } from "./OskaApp.ts"

/** Gives the app a runtime from its next start on, and a repository with one file to work in. */
export function prepareCoding(app: OskaApp): string {
  const folder = join(app.userData, "..", "..", "notes")
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, "notes.md"), "One\n")
  execFileSync("git", ["init", "--quiet"], { cwd: folder })
  const runtime = `${process.execPath} ${join(process.cwd(), "stand-ins/agent-runtime/start.ts")}`
  app.environment["OSKA_AGENT_RUNTIME"] = runtime
  return folder
}
