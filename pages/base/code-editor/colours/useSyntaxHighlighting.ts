import { useEffect, useState } from "react"
import { useEditorModule } from "../editor-module/loadEditorModule.ts"
import { initializeHighlighting, isHighlighting } from "./highlighting.ts"

/** Whether code has the colours it will get: the highlighter's, or the editor's own when it fails. */
export function useSyntaxHighlighting(): boolean {
  const editorModule = useEditorModule()
  const [isSettled, setSettled] = useState(isHighlighting)
  useEffect(() => {
    if (isSettled) return undefined
    if (!editorModule) {
      // Both come at the same time. Whether this one fails shows when it is needed.
      import("./highlighter.ts").then(({ getHighlighter }) => getHighlighter()).catch(() => {})
      return undefined
    }
    let isMounted = true
    const settle = () => {
      if (isMounted) setSettled(true)
    }
    initializeHighlighting(editorModule).then(settle, settle)
    return () => {
      isMounted = false
    }
  }, [editorModule, isSettled])
  return isSettled
}
