import { realpath } from "node:fs/promises"
import { basename, dirname, join, resolve } from "node:path"

/** Where a path really leads, also when its last parts don't exist yet: a link may lead out of a folder. */
export async function resolvePath(cwd: string, path: string): Promise<string> {
  const absolute = resolve(cwd, path)
  try {
    return await realpath(absolute)
  } catch (error) {
    const parent = dirname(absolute)
    if ((error as NodeJS.ErrnoException).code !== "ENOENT" || parent === absolute) throw error
    return join(await resolvePath(cwd, parent), basename(absolute))
  }
}
