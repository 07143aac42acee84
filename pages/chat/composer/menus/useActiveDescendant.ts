import { useEffect } from "react"
import { useEditor } from "../editor/EditorContext.ts"

/** The focus stays in the text; assistive technology hears of the chosen row of a list all the same. */
export function useActiveDescendant(rowId: string | null): void {
  const editor = useEditor()
  useEffect(() => {
    const field = editor.view?.dom
    if (!field || rowId === null) return undefined
    field.setAttribute("aria-activedescendant", rowId)
    return () => field.removeAttribute("aria-activedescendant")
  }, [editor, rowId])
}
