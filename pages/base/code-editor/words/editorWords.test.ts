/* oxlint-disable no-underscore-dangle -- the component's own name */
import { globSync, readFileSync } from "node:fs"
import { beforeEach, expect, it } from "vitest"
import { componentTexts } from "./componentTexts.ts"
import english from "./module-texts/en.json" with { type: "json" }
import { component, prepareEditorWords } from "./prepareEditorWords.ts"

// The words lie on the global object, so those of one test would still be there in the next.
beforeEach(() => {
  component._VSCODE_NLS_MESSAGES = undefined
})

it("knows where the component has each text, also in its next version", () => {
  const numbers = readComponentTexts()
  // Our English text is what ties a key to the component's numbers: it has to match theirs to the
  // letter.
  const found = Object.entries(english.CodeEditor).map(([key, text]) => [key, numbers.get(text)])
  expect(componentTexts).toEqual(Object.fromEntries(found))
})

it("says our words in place of the component's own, and leaves it to fill them in", async () => {
  // `cut` is left out here, so its word has to come from the component's own German texts, which
  // are loaded first and then overwritten key by key.
  await prepareEditorWords("de", { CodeEditor: { find: "Suche", match_of: "{0} aus {1}" } })
  const words = component._VSCODE_NLS_MESSAGES ?? []
  const { find, match_of: matchOf, cut } = componentTexts
  expect([find, matchOf, cut].map(([number = -1]) => words[number])).toEqual([
    "Suche",
    "{0} aus {1}",
    "Ausschneiden"
  ])
})

it("leaves an English component alone", async () => {
  // Without a `CodeEditor` in the catalogue the function returns before it creates the list.
  await prepareEditorWords("en", {})
  expect(component._VSCODE_NLS_MESSAGES).toBeUndefined()
})

/** Each English text with all its numbers, as the component asks for them. */
function readComponentTexts(): ReadonlyMap<string, readonly number[]> {
  // Group 1 is the number; the text is in group 2 or 3, depending on its quotes.
  const call = /localize2?\((\d+), (?:'((?:[^'\\]|\\.)*)'|"((?:[^"\\]|\\.)*)")/g
  const numbers = new Map<string, number[]>()
  for (const path of globSync("node_modules/monaco-editor/esm/vs/{editor,base}/**/*.js")) {
    for (const [, number, single, double] of readFileSync(path, "utf8").matchAll(call)) {
      // Escapes go first, then straight quotes around a placeholder become curly: `'{0}'` is
      // looked up as `“{0}”`.
      const text = (single ?? double ?? "")
        .replaceAll(/\\(.)/g, "$1")
        .replaceAll(/'(\{\d\})'/g, "“$1”")
      const known = numbers.get(text) ?? []
      if (!known.includes(Number(number))) known.push(Number(number))
      numbers.set(text, known)
    }
  }
  // Arrays are compared in order, which must not hang on the order of the files.
  for (const known of numbers.values()) known.sort((one, other) => one - other)
  return numbers
}
