import type { Node } from "prosemirror-model"
import type { EditorView, NodeViewConstructor } from "prosemirror-view"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** One chip, emoji or folded text in the editor, and the place that React draws it into. */
export interface InlineView {
  readonly key: string
  readonly dom: HTMLElement
  readonly node: Node
  readonly isSelected: boolean
  readonly view: EditorView
  /** Undefined once the node has left the document. */
  readonly getPos: () => number | undefined
}

/** What React draws into the editor. Typing beside it draws none of it again. */
export class InlineViews {
  #views: readonly InlineView[] = []
  #created = 0
  readonly #listeners = new Listeners()

  readonly subscribe = this.#listeners.subscribe

  readonly all = (): readonly InlineView[] => this.#views

  readonly create: NodeViewConstructor = (node, view, getPos) => {
    const dom = document.createElement("span")
    dom.contentEditable = "false"
    const key = `inline-${this.#created++}`
    this.#set([...this.#views, { key, dom, node, view, getPos, isSelected: false }])
    return {
      dom,
      ignoreMutation: () => true,
      update: (next) => {
        if (next.type !== node.type) return false
        this.#change(key, { node: next })
        return true
      },
      selectNode: () => this.#change(key, { isSelected: true }),
      deselectNode: () => this.#change(key, { isSelected: false }),
      destroy: () => this.#set(this.#views.filter((other) => other.key !== key))
    }
  }

  /** For blocks of code: the text stays the editor's own, and React draws what stands beside it. */
  readonly createForCode: NodeViewConstructor = (node, view, getPos, ...others) => {
    const dom = document.createElement("div")
    const contentDOM = document.createElement("code")
    dom.append(document.createElement("pre"))
    dom.firstElementChild!.append(contentDOM)
    const drawn = this.create(node, view, getPos, ...others)
    dom.append(drawn.dom)
    return {
      ...drawn,
      dom,
      contentDOM,
      ignoreMutation: ({ target, type }) => type !== "selection" && !contentDOM.contains(target),
      stopEvent: ({ target }) => target instanceof globalThis.Node && drawn.dom.contains(target)
    }
  }

  #change(key: string, change: Partial<InlineView>): void {
    const index = this.#views.findIndex((view) => view.key === key)
    const before = this.#views[index]
    if (!before) return
    const after = { ...before, ...change }
    if (after.isSelected === before.isSelected && after.node.eq(before.node)) return
    this.#set(this.#views.with(index, after))
  }

  #set(views: readonly InlineView[]): void {
    this.#views = views
    this.#listeners.tell()
  }
}
