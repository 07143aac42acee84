/*
 * Reads a text file, whole or by a range of lines, and marks it as seen so that it may be changed
 * afterwards.
 */
import type { Tool } from "../Tool.ts"
import { nameFile } from "./nameFile.ts"
import { resolvePath } from "./resolvePath.ts"
import { splitLines } from "./splitLines.ts"

export interface ReadInput {
  readonly filePath: string
  /** The first line to read, from 0. */
  readonly offset?: number
  readonly limit?: number
}

/** Gives the text of the lines. The transcript says only which they were. */
export const readFile: Tool<ReadInput, string> = {
  name: "read_file",
  kind: "file_read",
  async prepare({ filePath, offset = 0, limit = Infinity }, { turn, seenFiles }) {
    const path = await resolvePath(turn.cwd, filePath)
    return {
      access: { kind: "read", path },
      display: { summary: `Read ${nameFile(turn.cwd, filePath)}` },
      async run() {
        // All of the text counts as seen, even when few of its lines are given.
        const text = await seenFiles.read(path)
        const lines = splitLines(text)
        const read = lines.slice(offset, offset + limit)
        // A whole file keeps its last line break, which joined lines would lose: `a\nb\n` comes
        // back as it is, while a limit of 1 gives `a`.
        const isWhole = read.length === lines.length
        return {
          value: isWhole ? text : read.join("\n"),
          output: { filePath, numLines: read.length, startLine: offset + 1 }
        }
      }
    }
  }
}
