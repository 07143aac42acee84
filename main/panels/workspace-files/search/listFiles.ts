import { findLinks } from "./findLinks.ts"
import { ripgrep } from "./ripgrep.ts"

/** Of all names together. More than half a million files have less. */
const MAX_CHARS = 64 * 1024 * 1024

export interface ListedFiles {
  /**
   * Paths with a NUL after each; each folder's together, by name. Hundreds of thousands of small strings
   * would hold the process each time that its memory is tidied.
   */
  readonly texts: readonly string[]
  /** There are more. */
  readonly isTruncated: boolean
}

/** All files of a folder that git does not ignore, also those that are links. */
export async function listFiles(folder: string, signal: AbortSignal): Promise<ListedFiles> {
  const { hasFiles, others } = await findLinks(folder, signal)
  // It names links only if it follows them, and those to folders lead anywhere.
  const links = hasFiles
    ? ["--follow", ...others.map((link) => `--glob=!/${escapeGlob(link)}`)]
    : []
  const args = ["--files", "--null", "--sort=path", ...links]
  return ripgrep(folder, args, signal, async (output) => {
    const texts: string[] = []
    let length = 0
    let rest = ""
    for await (const text of output.setEncoding("utf8") as AsyncIterable<string>) {
      const end = text.lastIndexOf("\0") + 1
      texts.push(rest + text.slice(0, end))
      rest = text.slice(end)
      length += text.length
      if (length > MAX_CHARS) return { texts, isTruncated: true }
    }
    return { texts, isTruncated: false }
  })
}

const escapeGlob = (path: string): string => path.replaceAll(/[\\*?[\]{}]/g, "\\$&")
