/*
 * Searches the files that `listFiles` names, one after the other, for a plain piece of text with
 * its case as given. The hits keep whole lines as the value, while the text output shortens them.
 */
import { join } from "node:path"
import type { Tool } from "../Tool.ts"
import { listFiles } from "./listFiles.ts"
import { readText } from "./readText.ts"
import { resolvePath } from "./resolvePath.ts"

export interface Hit {
  /** Relative to the session's folder. */
  readonly file: string
  /** From 1. */
  readonly line: number
  readonly text: string
}

const mostHits = 1_000
const shownLineLength = 200

/** Finds lines that hold these very words. */
export const searchFiles: Tool<{ readonly query: string }, readonly Hit[]> = {
  name: "search_files",
  kind: "search",
  prepare: async ({ query }, { turn: { cwd, signal } }) => ({
    access: { kind: "read", path: await resolvePath(cwd, ".") },
    display: { summary: `Search for “${query}”` },
    async run() {
      const hits: Hit[] = []
      for (const file of await listFiles(cwd, signal)) {
        signal.throwIfAborted()
        // Pictures and what was deleted hold no words.
        const text = await readText(join(cwd, file)).catch(() => "")
        // Most files hold nothing, and this spares splitting them into lines.
        if (!text.includes(query)) continue
        for (const [index, line] of text.split("\n").entries()) {
          if (line.includes(query)) hits.push({ file, line: index + 1, text: line })
        }
        // One file may push the hits past the limit, as it is checked after each file; the slice
        // below cuts them back.
        if (hits.length >= mostHits) break
      }
      const found = hits.slice(0, mostHits)
      return { value: found, outputText: found.map(describeHit).join("\n") || "Nothing found" }
    }
  })
}

/**
 * The indent goes first, so the 200 characters are spent on words.
 */
const describeHit = ({ file, line, text }: Hit): string =>
  `${file}:${line}: ${text.trim().slice(0, shownLineLength)}`
