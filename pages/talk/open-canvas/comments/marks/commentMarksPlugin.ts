import type { Node } from "prosemirror-model"
import { Plugin, PluginKey, type EditorState, type Transaction } from "prosemirror-state"
import { Decoration, DecorationSet } from "prosemirror-view"
import type { TextPassage } from "../../../composer/index.ts"
import { findPassage, readText, type ReadText } from "./findPassage.ts"

export interface MarkedPassage {
  readonly passage: TextPassage
  /** Absent while it is still being written. */
  readonly comment?: MarkedComment
}

interface MarkedComment {
  readonly id: string
  /** What the mark shows. */
  readonly number: number
  /** What it says to those who don't see it. */
  readonly label: string
}

interface Marks {
  readonly passages: readonly MarkedPassage[]
  readonly drawn: DecorationSet
}

const key = new PluginKey<Marks>("commentMarks")

/** Numbers the passages that have comments. They are looked for once, and move with the text from then on. */
export const createCommentMarks = (onOpen: (id: string) => void): Plugin<Marks> =>
  new Plugin<Marks>({
    key,
    state: {
      init: () => ({ passages: [], drawn: DecorationSet.empty }),
      apply(transaction, before) {
        const { doc, mapping } = transaction
        const asked = transaction.getMeta(key) as readonly MarkedPassage[] | undefined
        let isAnyLost = false
        const onRemove = () => {
          isAnyLost = true
        }
        const moved = before.drawn.map(mapping, doc, { onRemove })
        // What others change elsewhere comes with all that lies between, and the passage may be there again.
        if (!asked && !isAnyLost) return { ...before, drawn: moved }
        const passages = asked ?? before.passages
        return { passages, drawn: drawMarks(doc, passages, moved, onOpen) }
      }
    },
    props: { decorations: (state) => key.getState(state)?.drawn }
  })

function drawMarks(
  doc: Node,
  passages: readonly MarkedPassage[],
  moved: DecorationSet,
  onOpen: (id: string) => void
): DecorationSet {
  let text: ReadText | undefined
  const marks = passages.flatMap(({ passage, comment }) => {
    // Its words may have been corrected since.
    const [standing] = comment
      ? moved.find(undefined, undefined, ({ id }) => id === comment.id)
      : []
    const range = standing ?? findPassage((text ??= readText(doc)), passage)
    if (!range) return []
    const { from, to } = range
    const highlight = { class: "bg-(--bg-state-brand)" }
    return [
      Decoration.inline(from, to, highlight, { id: comment?.id }),
      ...(comment ? [drawNumber(comment, to, onOpen)] : [])
    ]
  })
  return DecorationSet.create(doc, marks)
}

/** Marks these passages in the place of those before. */
export const markPassages = (
  { tr }: EditorState,
  passages: readonly MarkedPassage[]
): Transaction => tr.setMeta(key, passages)

function drawNumber(
  { id, number, label }: MarkedComment,
  place: number,
  onOpen: (id: string) => void
): Decoration {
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
  const widgetKey = `${id} ${number} ${label}`
  return Decoration.widget(place, draw, { side: 1, key: widgetKey, stopEvent: () => true })
}
