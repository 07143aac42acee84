import { createHighlighterCore, type HighlighterCore } from "shiki/core"
import { createJavaScriptRegexEngine } from "shiki/engine/javascript"
import { bundledLanguages } from "shiki/langs"
import { codeTheme } from "./codeTheme.ts"

let created: Promise<HighlighterCore> | undefined

/** The highlighter, once it knows the language. Nothing when there is no such language. */
export async function loadLanguage(language: string): Promise<HighlighterCore | null> {
  if (!Object.hasOwn(bundledLanguages, language)) return null
  created ??= createHighlighterCore({
    themes: [codeTheme],
    engine: createJavaScriptRegexEngine({ forgiving: true })
  })
  const highlighter = await created
  await highlighter.loadLanguage(bundledLanguages[language as keyof typeof bundledLanguages])
  return highlighter
}
