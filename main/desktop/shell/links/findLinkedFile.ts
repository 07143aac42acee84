import { existsSync } from "node:fs"
import { homedir } from "node:os"
import { fileURLToPath, pathToFileURL } from "node:url"
import {
  homeFileUrl,
  isHomeLink,
  pathLocations,
  withFragmentInFileName,
  type FileLines
} from "#shared/desktop/links/index.ts"

export interface LinkedFile {
  readonly path: string
  readonly lines: FileLines | null
}

/** The file of this machine that a link names. "blocked" for links to anything else. */
export function findLinkedFile(href: string): LinkedFile | "missing" | "blocked" {
  const url = isHomeLink(href) ? homeFileUrl(href, pathToFileURL(`${homedir()}/`)) : URL.parse(href)
  // A host is another machine, which would learn who asks.
  if (url?.protocol !== "file:" || url.host) return "blocked"
  try {
    const files = pathLocations(withFragmentInFileName(url)).map(({ url, lines }) => ({
      path: fileURLToPath(url),
      lines
    }))
    return files.find(({ path }) => existsSync(path)) ?? "missing"
  } catch {
    // Its escapes make no path.
    return "blocked"
  }
}
