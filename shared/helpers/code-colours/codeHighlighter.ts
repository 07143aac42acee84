/*
 * Sets up a syntax highlighter that starts with themes alone and gets its grammars one at a time,
 * when a language is asked for.
 */
import { createHighlighterCore, type HighlighterCore, type ThemeRegistration } from "shiki/core"
import { createJavaScriptRegexEngine } from "shiki/engine/javascript"
import { bundledLanguages } from "shiki/langs"

/** Knows no language yet. */
export function createCodeHighlighter(
  themes: readonly ThemeRegistration[]
): Promise<HighlighterCore> {
  // `forgiving` skips grammar patterns that JavaScript cannot express, where the engine would
  // otherwise throw.
  return createHighlighterCore({
    themes: [...themes],
    engine: createJavaScriptRegexEngine({ forgiving: true })
  })
}

export function isCodeLanguage(language: string): language is keyof typeof bundledLanguages {
  // `hasOwn` keeps inherited names such as `constructor` from passing as languages.
  return Object.hasOwn(bundledLanguages, language)
}

/** Brings the language's grammar. Answers whether there is such a language. */
export async function loadCodeLanguage(
  highlighter: HighlighterCore,
  language: string
): Promise<boolean> {
  if (!isCodeLanguage(language)) return false
  await highlighter.loadLanguage(bundledLanguages[language])
  return true
}
