/*
 * Gives list items a box to tick. The node view draws the box from the item's checked attribute,
 * where null means a plain item, and the input rule sets that attribute from typed brackets. A
 * click goes into the document as a transaction, and the changed node comes back through update,
 * which sets the box.
 */
import { InputRule, inputRules } from "prosemirror-inputrules"
import type { Schema } from "prosemirror-model"
import type { Plugin } from "prosemirror-state"
import type { NodeViewConstructor } from "prosemirror-view"

/** Draws the items of lists, and before a task its box to tick. */
export function taskItemView(getLabel: () => string): NodeViewConstructor {
  return (node, view, getPos) => {
    const dom = document.createElement("li")
    const { checked } = node.attrs as { readonly checked: boolean | null }
    // A plain item and a task have different DOM, so a change between them is refused here and the
    // item drawn anew.
    const isSame = (next: typeof node) =>
      next.type === node.type && (next.attrs.checked === null) === (checked === null)
    if (checked === null) return { dom, contentDOM: dom, update: isSame }
    const box = document.createElement("input")
    const contentDOM = document.createElement("div")
    Object.assign(box, { type: "checkbox", checked, contentEditable: "false" })
    box.setAttribute("aria-label", getLabel())
    box.addEventListener("change", () => {
      const position = getPos()
      const isTicked = box.checked
      // The browser has already flipped the box, so it is flipped back where nothing may be
      // changed.
      if (position === undefined || !view.editable) box.checked = !isTicked
      else view.dispatch(view.state.tr.setNodeAttribute(position, "checked", isTicked))
    })
    dom.className = "markdown-task"
    dom.append(box, contentDOM)
    return {
      dom,
      contentDOM,
      update(next) {
        if (!isSame(next)) return false
        box.checked = next.attrs.checked === true
        return true
      },
      stopEvent: ({ target }) => target === box,
      ignoreMutation: ({ target, type }) => type !== "selection" && !contentDOM.contains(target)
    }
  }
}

/** "[ ] " at the start of an item makes it a task. */
export function taskInputRules({ nodes }: Schema): Plugin {
  return inputRules({
    rules: [
      new InputRule(/^\[([ xX])\]\s$/, ({ doc, tr }, [, sign], start, end) => {
        const place = doc.resolve(start)
        // Only the item's first block counts: in its second paragraph index(-1) is 1, and the
        // brackets stay text.
        const isFirst = place.depth > 1 && place.index(-1) === 0
        if (!isFirst || place.node(-1).type !== nodes.list_item) return null
        return tr.delete(start, end).setNodeAttribute(place.before(-1), "checked", sign !== " ")
      })
    ]
  })
}
