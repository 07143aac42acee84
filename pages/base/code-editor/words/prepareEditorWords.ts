import { createTranslator } from "use-intl/core"
import type { Messages } from "#shared/i18n/messages.ts"
import { componentTexts } from "./componentTexts.ts"

/** Where the component looks for all that it says. What is missing there it says in English. */
export const component = globalThis as {
  _VSCODE_NLS_MESSAGES?: (string | undefined)[] | undefined
}

/** Languages that come with the component. They have also what only few people ever see. */
const ownLanguages: Readonly<Record<string, () => Promise<unknown>>> = {
  de: () => import("monaco-editor/nls/lang/de.js"),
  es: () => import("monaco-editor/nls/lang/es.js"),
  fr: () => import("monaco-editor/nls/lang/fr.js"),
  it: () => import("monaco-editor/nls/lang/it.js"),
  ko: () => import("monaco-editor/nls/lang/ko.js"),
  pl: () => import("monaco-editor/nls/lang/pl.js")
}

/** What the component puts into its texts stays for it to fill in. */
const places = Object.fromEntries(["0", "1", "2", "3", "4", "5"].map((name) => [name, `{${name}}`]))

/** The component reads its words while it loads, so they have to be there before it. */
export async function prepareEditorWords(locale: string, catalogue: Messages): Promise<void> {
  await ownLanguages[locale]?.()
  const { CodeEditor: translated } = catalogue
  if (typeof translated !== "object") return
  const t = createTranslator({ locale, messages: translated as Readonly<Record<string, string>> })
  // oxlint-disable-next-line no-underscore-dangle -- the component's own name
  const words = (component._VSCODE_NLS_MESSAGES ??= [])
  for (const [key, numbers] of Object.entries(componentTexts)) {
    if (!(key in translated)) continue
    for (const number of numbers) words[number] = t(key, places)
  }
}
