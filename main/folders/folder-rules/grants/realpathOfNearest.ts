import { realpath } from "node:fs/promises"
import { basename, dirname, join } from "node:path"

/** The real path, also of one whose end isn't there yet. */
export async function realpathOfNearest(folderPath: string): Promise<string> {
  try {
    return await realpath(folderPath)
  } catch (error) {
    const parent = dirname(folderPath)
    const isMissing = error instanceof Error && "code" in error && error.code === "ENOENT"
    if (!isMissing || parent === folderPath) throw error
    return join(await realpathOfNearest(parent), basename(folderPath))
  }
}
