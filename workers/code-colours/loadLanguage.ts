import type { HighlighterCore } from "shiki/core"
import {
  createCodeHighlighter,
  loadCodeLanguage
} from "#shared/helpers/code-colours/codeHighlighter.ts"
import { codeTheme } from "./codeTheme.ts"

let created: Promise<HighlighterCore> | undefined

/** The highlighter, once it knows the language. Nothing when there is no such language. */
export async function loadLanguage(language: string): Promise<HighlighterCore | null> {
  created ??= createCodeHighlighter([codeTheme])
  const highlighter = await created
  return (await loadCodeLanguage(highlighter, language)) ? highlighter : null
}
