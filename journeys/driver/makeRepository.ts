/*
 * Makes a folder named notes two levels above the app's user data, with one uncommitted file in
 * it, and starts a Git repository there.
 */
import { execFileSync } from "node:child_process"
import { mkdirSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { OskaApp } from "./OskaApp.ts"

/** A repository with one file to work in. */
export function makeRepository(app: OskaApp): string {
  const folder = join(app.userData, "..", "..", "notes")
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, "notes.md"), "One\n")
  execFileSync("git", ["init", "--quiet"], { cwd: folder })
  return folder
}
