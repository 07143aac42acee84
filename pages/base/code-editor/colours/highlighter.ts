import type { HighlighterCore } from "shiki/core"
import { createCodeHighlighter } from "#shared/helpers/code-colours/codeHighlighter.ts"

let created: Promise<HighlighterCore> | undefined

/** One for all editors of the page, as they also share their theme. */
export function getHighlighter(): Promise<HighlighterCore> {
  return (created ??= createCodeHighlighter([]))
}
