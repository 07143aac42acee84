import { lstat, readlink } from "node:fs/promises"
import { dirname, join, parse, resolve, sep } from "node:path"

const MAX_LINKS = 40

/** A path of the network, as Windows writes it. Asking for one tells another machine who asks. */
export const UNC_PATH = /^[\\/]{2}/

/**
 * The path without the symbolic links in it, or null when it names nothing on this machine. It looks
 * where a link leads before it goes there, which the system's own way does not.
 */
export async function followLinksToLocalPath(path: string): Promise<string | null> {
  let pending = resolve(path)
  for (let links = 0; links <= MAX_LINKS; links += 1) {
    const next = await followFirstLink(pending)
    if (next === null || next === pending) return next
    pending = next
  }
  return null
}

/** The same path when there is no link in it, or null when it leads nowhere. */
async function followFirstLink(path: string): Promise<string | null> {
  const { root } = parse(path)
  const names = path.slice(root.length).split(sep).filter(Boolean)
  let walked = root
  for (const [index, name] of names.entries()) {
    walked = join(walked, name)
    const target = await readTarget(walked)
    if (target === null) return null
    if (target !== undefined) {
      return resolve(dirname(walked), target, ...names.slice(index + 1))
    }
  }
  return path
}

/** Undefined for what is no link. */
async function readTarget(path: string): Promise<string | null | undefined> {
  try {
    if (!(await lstat(path)).isSymbolicLink()) return undefined
    const target = await readlink(path)
    return UNC_PATH.test(target) ? null : target
  } catch {
    return null
  }
}
