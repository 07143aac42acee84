import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { OskaApp } from "./OskaApp.ts"

/** Stands in for what the system opens links with. Gives the links that it got. */
export function replaceSystemOpener(app: OskaApp): () => readonly string[] {
  const folder = join(app.userData, "bin")
  const list = join(folder, "opened")
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, "xdg-open"), `#!/bin/sh\nprintf '%s\\n' "$@" >> '${list}'\n`)
  chmodSync(join(folder, "xdg-open"), 0o700)
  app.environment["PATH"] = `${folder}:${app.environment["PATH"]}`
  return () => (existsSync(list) ? readFileSync(list, "utf8").trim().split("\n") : [])
}
