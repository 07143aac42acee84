import { Effect } from "effect"
import type { mkdir, readFile, stat, writeFile } from "node:fs/promises"
import { dirname } from "node:path"

/** The part of Node's own that is used here. */
export interface FileSystem {
  readonly mkdir: typeof mkdir
  readonly readFile: typeof readFile
  readonly stat: typeof stat
  readonly writeFile: typeof writeFile
}

/** False when the file held these bytes already. */
export const writeIfChanged = (fileSystem: FileSystem, targetPath: string, bytes: Uint8Array) =>
  Effect.tryPromise(async () => {
    const current = await fileSystem.readFile(targetPath).catch(() => null)
    if (current?.equals(bytes)) return false
    await fileSystem.mkdir(dirname(targetPath), { recursive: true })
    await fileSystem.writeFile(targetPath, bytes)
    return true
  })

/** In milliseconds since 1970, or 0 on a disk that keeps no times. */
export const modifiedAtMs = (fileSystem: FileSystem, filePath: string) =>
  Effect.tryPromise(async () => (await fileSystem.stat(filePath)).mtimeMs || 0)
