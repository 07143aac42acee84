import { hostname } from "node:os"
import { isAbsolute } from "node:path"
import { fileURLToPath } from "node:url"

const START = "\u001B]"
// oxlint-disable-next-line no-control-regex -- what they say ends with one
const END = /\u0007|\u001B\\/g
/** Longer ones are no words of a shell. */
const MAX_LENGTH = 8192

/** How shells tell where they are. */
const folderReaders: readonly (readonly [
  prefix: string,
  read: (value: string) => string | null
])[] = [
  ["7;", readFolderUrl],
  ["9;9;", (value) => value.replace(/^"(.*)"$/, "$1")],
  ["633;P;Cwd=", (value) => value],
  ["1337;CurrentDir=", (value) => value]
]

/** Reads what shells tell a terminal about themselves: for now, their folder. */
export class ShellIntegration {
  #tail = ""
  /** As last told. */
  cwd: string | null = null

  read(output: string): void {
    const text = this.#tail + output
    this.#tail = ""
    let start = text.indexOf(START)
    while (start !== -1) {
      END.lastIndex = start
      const end = END.exec(text)
      if (!end) {
        if (text.length - start <= MAX_LENGTH) this.#tail = text.slice(start)
        return
      }
      if (end.index - start <= MAX_LENGTH) this.#hear(text.slice(start + START.length, end.index))
      start = text.indexOf(START, END.lastIndex)
    }
    if (text.endsWith("\u001B")) this.#tail = "\u001B"
  }

  #hear(words: string): void {
    for (const [prefix, read] of folderReaders) {
      if (!words.startsWith(prefix)) continue
      const folder = read(words.slice(prefix.length))
      if (folder !== null && isAbsolute(folder)) this.cwd = folder
    }
  }
}

/** Null for a folder of another machine, which a shell there tells of. */
function readFolderUrl(value: string): string | null {
  try {
    const url = new URL(value)
    if (!["", "localhost", hostname().toLowerCase()].includes(url.hostname)) return null
    url.hostname = ""
    return fileURLToPath(url)
  } catch {
    return null
  }
}
