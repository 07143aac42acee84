import type * as monaco from "monaco-editor/editor/editor.api.js"
import { useCallback, useEffect, useState } from "react"
import type { Messages } from "#shared/i18n/messages.ts"
import { useLocale, useMessages } from "../../i18n/index.ts"
import { prepareEditorWords } from "../words/prepareEditorWords.ts"

export type EditorModule = typeof monaco

let loaded: EditorModule | null = null
let loading: Promise<EditorModule> | null = null

/** Gives what loads the editor component. It comes with the first one who asks, in the language of that moment. */
export function useLoadEditorModule(): () => Promise<EditorModule> {
  const locale = useLocale()
  const messages = useMessages()
  return useCallback(() => (loading ??= load(locale, messages)), [locale, messages])
}

async function load(locale: string, messages: Messages): Promise<EditorModule> {
  try {
    await prepareEditorWords(locale, messages)
    const { prepareEditorModule } = await import("./editorModule.ts")
    loaded = prepareEditorModule()
    return loaded
  } catch (error) {
    // The next one who asks tries again.
    loading = null
    throw error
  }
}

/** The editor component, or nothing while it loads. */
export function useEditorModule(): EditorModule | null {
  const loadEditorModule = useLoadEditorModule()
  const [editorModule, setEditorModule] = useState(() => loaded)
  useEffect(() => {
    if (editorModule) return
    const fail = (error: unknown): void =>
      setEditorModule(() => {
        throw error
      })
    loadEditorModule().then((module) => setEditorModule(() => module), fail)
  }, [editorModule, loadEditorModule])
  return editorModule
}
