import { renameSync, rmSync, writeFileSync } from "node:fs"
import { join } from "node:path"

/** Whoever reads the file finds the old text or the new one. Throws when the text is not there. */
export function writeTextFileSync(folder: string, name: string, text: string): void {
  const file = join(folder, name)
  const unfinished = `${file}.tmp`
  writeFileSync(unfinished, text, { mode: 0o600, flush: true })
  try {
    renameSync(unfinished, file)
  } catch (error) {
    try {
      rmSync(unfinished)
    } catch {
      // Why the text is not there matters more.
    }
    throw error
  }
}
