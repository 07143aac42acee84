import type { Node } from "prosemirror-model"
import { Plugin } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"

/** Shows a text while nothing stands in the editor, not even the first letters of an input method. */
export function placeholderPlugin(getText: () => string): Plugin {
  let isComposing = false
  const show = (view: EditorView) => {
    const text = isComposing || !isEmptyDocument(view.state.doc) ? "" : getText()
    showPlaceholder(view.dom, text)
  }
  return new Plugin({
    view(view) {
      show(view)
      return { update: show }
    },
    props: {
      handleDOMEvents: {
        compositionstart(view) {
          isComposing = true
          show(view)
        },
        compositionend(view) {
          isComposing = false
          show(view)
        }
      }
    }
  })
}

function showPlaceholder(editor: HTMLElement, text: string): void {
  if ((editor.dataset.placeholder ?? "") === text) return
  if (text) editor.dataset.placeholder = text
  else delete editor.dataset.placeholder
}

/** One paragraph without anything in it. */
export function isEmptyDocument({ childCount, firstChild }: Node): boolean {
  return (
    childCount <= 1 &&
    (!firstChild || (firstChild.type.name === "paragraph" && firstChild.childCount === 0))
  )
}
