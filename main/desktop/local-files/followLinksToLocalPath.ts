import { lstat, readlink } from "node:fs/promises"
import { dirname, join, parse, resolve, sep } from "node:path"

const MAX_LINKS = 40

/** A path of the network, as Windows writes it. Asking for one tells another machine who asks. */
export const UNC_PATH = /^[\\/]{2}/

/** The path without the symbolic links in it, or null when it names nothing on this machine. */
export async function followLinksToLocalPath(path: string): Promise<string | null> {
  try {
    return await findRealPath(path)
  } catch {
    return null
  }
}

/**
 * The path without the symbolic links in it. It looks where a link leads before it goes there, which the
 * system's own way does not, and fails as that does, and for links to other machines. Whoever asks for many
 * paths at once keeps a set of those that are no links.
 */
export async function findRealPath(path: string, real = new Set<string>()): Promise<string> {
  let pending = resolve(path)
  for (let links = 0; links <= MAX_LINKS; links += 1) {
    const next = await followFirstLink(pending, real)
    if (next === pending) return next
    pending = next
  }
  throw Object.assign(new Error("Too many links"), { code: "ELOOP" })
}

/** The same path when there is no link in it. */
async function followFirstLink(path: string, real: Set<string>): Promise<string> {
  const { root } = parse(path)
  const names = path.slice(root.length).split(sep).filter(Boolean)
  let walked = root
  for (const [index, name] of names.entries()) {
    walked = join(walked, name)
    if (real.has(walked)) continue
    if ((await lstat(walked)).isSymbolicLink()) {
      const target = await readlink(walked)
      if (UNC_PATH.test(target)) {
        throw Object.assign(new Error("The link leads to another machine"), { code: "EREMOTE" })
      }
      return resolve(dirname(walked), target, ...names.slice(index + 1))
    }
    real.add(walked)
  }
  return path
}
