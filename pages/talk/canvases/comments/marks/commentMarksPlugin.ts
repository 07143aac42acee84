/*
 * Keeps the numbered marks of comments as a decoration set in the state of an editor plugin.
 * markComments puts a list of comments on a transaction under the plugin's key, and once that
 * transaction is applied the passages are looked up in its document and the set is built anew.
 * Until such a transaction is dispatched, nothing is marked. A press on a mark hands the comment's
 * id to onOpen.
 */
import { Plugin, PluginKey, type EditorState, type Transaction } from "prosemirror-state"
import { Decoration, DecorationSet } from "prosemirror-view"
import type { TextPassage } from "../../../composer/index.ts"
import { findPassage, readText } from "./findPassage.ts"

export interface MarkedComment {
  readonly id: string
  /** What the mark shows. */
  readonly number: number
  /** What it says to those who don't see it. */
  readonly label: string
  readonly passage: TextPassage
}

const key = new PluginKey<DecorationSet>("commentMarks")

/** Numbers the passages that have comments. They are looked for once, and move with the text from then on. */
export const createCommentMarks = (onOpen: (id: string) => void): Plugin<DecorationSet> =>
  new Plugin<DecorationSet>({
    key,
    state: {
      init: () => DecorationSet.empty,
      apply(transaction, marks) {
        const comments = transaction.getMeta(key) as readonly MarkedComment[] | undefined
        // An empty list is not the same as no list: it gets past this line and clears the marks.
        if (!comments) return marks.map(transaction.mapping, transaction.doc)
        if (comments.length === 0) return DecorationSet.empty
        const text = readText(transaction.doc)
        const found = comments.flatMap((comment) => {
          const range = findPassage(text, comment.passage)
          // A passage that isn't found adds nothing, so its comment stays without a mark until
          // markComments is dispatched again.
          return range ? drawMark(comment, range.from, range.to, onOpen) : []
        })
        return DecorationSet.create(transaction.doc, found)
      }
    },
    props: { decorations: (state) => key.getState(state) }
  })

/** Marks these comments in the place of those before. */
export const markComments = (
  { tr }: EditorState,
  comments: readonly MarkedComment[]
): Transaction => tr.setMeta(key, comments)

function drawMark(
  { id, number, label }: MarkedComment,
  from: number,
  to: number,
  onOpen: (id: string) => void
): readonly Decoration[] {
  const draw = () => {
    const mark = document.createElement("button")
    mark.type = "button"
    mark.textContent = String(number)
    mark.setAttribute("aria-label", label)
    mark.dataset["comment"] = id
    mark.className =
      "mx-0.5 inline-flex h-4 min-w-4 cursor-pointer items-center justify-center rounded-full bg-primary px-1 align-text-top text-ui-xs leading-none font-medium text-inverted-default select-none"
    mark.addEventListener("click", () => onOpen(id))
    return mark
  }
  // ProseMirror takes widgets with equal keys for the same one, so the button is drawn anew when
  // its id, number or label changes. stopEvent keeps the editor from handling events inside the
  // button.
  return [
    Decoration.inline(from, to, { class: "bg-(--bg-state-selected)" }),
    Decoration.widget(to, draw, { side: 1, key: `${id} ${number} ${label}`, stopEvent: () => true })
  ]
}
