import type { editor } from "monaco-editor/editor/editor.api.js"

/**
 * In the inline view the original side has no width but could still take the focus, where nobody would
 * see it.
 */
export function makeCollapsedOriginalInputInert(diffEditor: editor.IDiffEditor): void {
  const original = diffEditor.getOriginalEditor()
  const update = () => {
    const input = original.getDomNode()?.querySelector<HTMLElement>('[role="textbox"]')
    if (!input) return
    const isCollapsed = original.getLayoutInfo().contentWidth <= 0
    // An element that becomes inert loses the focus.
    const hadFocus = isCollapsed && input.contains(document.activeElement)
    input.inert = isCollapsed
    if (hadFocus) diffEditor.getModifiedEditor().focus()
  }
  update()
  original.onDidLayoutChange(update)
  original.onDidChangeConfiguration(update)
}
