import type * as monaco from "monaco-editor/editor/editor.api.js"
import { useEffect, useState } from "react"

export type EditorModule = typeof monaco

let loaded: EditorModule | null = null
let loading: Promise<EditorModule> | null = null

/** The editor component. It comes with the first one who asks. */
export function loadEditorModule(): Promise<EditorModule> {
  return (loading ??= load())
}

async function load(): Promise<EditorModule> {
  try {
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
  const [editorModule, setEditorModule] = useState(() => loaded)
  useEffect(() => {
    if (editorModule) return
    const fail = (error: unknown): void =>
      setEditorModule(() => {
        throw error
      })
    loadEditorModule().then((module) => setEditorModule(() => module), fail)
  }, [editorModule])
  return editorModule
}
