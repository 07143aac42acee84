import { closeSync, fsyncSync, openSync, renameSync, rmSync, writeFileSync } from "node:fs"

/** Whoever reads the file finds the old text or the new one, whatever ends the process or the disk. */
export function writeFileAtomically(path: string, text: string): void {
  const unfinished = `${path}.new`
  const file = openSync(unfinished, "w", 0o600)
  try {
    writeFileSync(file, text)
    fsyncSync(file)
  } catch (error) {
    rmSync(unfinished, { force: true })
    throw error
  } finally {
    closeSync(file)
  }
  renameSync(unfinished, path)
}
