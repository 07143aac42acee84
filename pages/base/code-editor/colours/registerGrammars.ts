import type { languages as Languages } from "monaco-editor/editor/editor.api.js"
import type { HighlighterCore } from "shiki/core"
import { bundledLanguagesInfo } from "shiki/langs"
import { INITIAL, type StateStack } from "shiki/textmate"
import { isCodeLanguage, loadCodeLanguage } from "#shared/helpers/code-colours/codeHighlighter.ts"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"

/** A longer line stays plain: some grammars take ever longer, and the page waits for them. */
const LONGEST_LINE = 2000
const LONGEST_TIME_FOR_A_LINE_MS = 1000

/** Lets the highlighter read the code. A grammar comes with the first file of its language. */
export function registerGrammars(
  { editor, languages }: EditorModule,
  highlighter: HighlighterCore
): void {
  const known = new Set(languages.getLanguages().map(({ id }) => id))
  for (const { id, name, aliases = [] } of bundledLanguagesInfo) {
    const names = [id, ...aliases]
    if (names.some((name) => known.has(name))) continue
    languages.register({ id, aliases: [name], extensions: names.map((name) => `.${name}`) })
    languages.setLanguageConfiguration(id, brackets)
    known.add(id)
  }
  for (const id of known) {
    if (!isCodeLanguage(id)) continue
    languages.registerTokensProviderFactory(id, {
      async create() {
        await loadCodeLanguage(highlighter, id)
        const grammar = highlighter.getLanguage(id)
        const first = editor.getModels().find((model) => model.getLanguageId() === id)
        if (first) await warmUp(grammar, first.getLinesContent().slice(0, 50))
        return createTokensProvider(grammar, languages.getEncodedLanguageId(id))
      }
    })
  }
}

const pairs = [
  { open: "{", close: "}" },
  { open: "[", close: "]" },
  { open: "(", close: ")" },
  { open: '"', close: '"', notIn: ["string"] }
]

const brackets: Languages.LanguageConfiguration = {
  brackets: [
    ["{", "}"],
    ["[", "]"],
    ["(", ")"]
  ],
  autoClosingPairs: pairs,
  surroundingPairs: pairs
}

type Grammar = ReturnType<HighlighterCore["getLanguage"]>

/**
 * A grammar builds its rules when a line first needs them, up to a second in all. The editor reads what is
 * in sight in one go: so the page would stand still, and a line could run out of time.
 */
async function warmUp(grammar: Grammar, lines: readonly string[]): Promise<void> {
  let state = INITIAL
  for (const line of lines) {
    if (line.length > LONGEST_LINE) continue
    const start = performance.now()
    state = grammar.tokenizeLine2(line, state).ruleStack
    if (performance.now() - start > 8) await new Promise((resolve) => setTimeout(resolve))
  }
}

function createTokensProvider(
  grammar: Grammar,
  languageNumber: number
): Languages.EncodedTokensProvider {
  return {
    getInitialState: () => INITIAL,
    tokenizeEncoded(line, state) {
      if (line.length > LONGEST_LINE) {
        return { tokens: new Uint32Array([0, (1 << 15) | languageNumber]), endState: state }
      }
      const read = () =>
        grammar.tokenizeLine2(line, state as StateStack, LONGEST_TIME_FOR_A_LINE_MS)
      const first = read()
      // A busy machine may have stood still for that long. Nobody would ask for its colours again.
      const { tokens, ruleStack } = first.stoppedEarly ? read() : first
      // Place and look of each token, in turn. The look's lowest byte is the language, by which the
      // editor finds brackets and comments.
      for (let index = 1; index < tokens.length; index += 2) {
        tokens[index] = (tokens[index]! & ~0xff) | languageNumber
      }
      return { tokens, endState: ruleStack }
    }
  }
}
