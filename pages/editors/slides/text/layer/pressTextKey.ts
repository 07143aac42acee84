/*
 * Decides for each key whether the editor acts or the hidden field does. pressTextKey sends it to
 * runCommandKey or runKey, and their boolean says whether the browser's default is stopped. Keys
 * that stay inside the text mostly return false and reach the field; those that pass a line,
 * paragraph or cell go through moveByLine, crossParagraph and the helpers beside the open text.
 * The column that up and down keep lives in a ref shared from one key to the next.
 */
import type { KeyboardEvent, RefObject } from "react"
import { LINE_BREAK } from "#shared/records/presentations/intents/textIntents.ts"
import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { ParagraphState } from "#shared/records/presentations/PresentationState.ts"
import { isComposing } from "../../../rich-text/index.ts"
import {
  lineOfPosition,
  type MountedSlide,
  offsetAtX,
  resolveCaret
} from "../../../slides-presenter/index.ts"
import type { DeckSession } from "../../session/DeckSession.ts"
import { runHistoryKey } from "../../session/runHistoryKey.ts"
import { presentationSessionFormat, type TextEditingSession } from "../model/TextEditingSession.ts"
import { focusSelection } from "../textTools.ts"
import {
  type Direction,
  joinNeighbour,
  neighbourOf,
  openNextCell,
  openOwner,
  type OpenPlace,
  selectAll,
  selectTo
} from "./besideOpenText.ts"
import { type DrawnText, type OpenDrawing, readOtherTexts } from "./drawnTexts.ts"

export interface TextKeyPlace extends OpenPlace {
  readonly deck: DeckSession
  readonly mounted: MountedSlide | null
  readonly open: OpenDrawing | null
  /** The open text as it is drawn. */
  readonly openText: DrawnText | null
  /** Where up and down keep going, through shorter lines. */
  readonly columnRef: RefObject<number | null>
  readonly type: (text: string) => void
}

/** A key in the hidden field: what leads on to other lines, paragraphs and cells the field does not know. */
export function pressTextKey(event: KeyboardEvent, place: TextKeyPlace): void {
  const { session } = place.editing
  // During composition the keys belong to the input method, so neither the default nor the
  // propagation is touched.
  if (isComposing(event.nativeEvent) || !session) return
  // Shift counts too, since pressing it sends a keydown of its own; otherwise starting to select
  // between two arrow presses would lose the column.
  if (!["ArrowUp", "ArrowDown", "Shift"].includes(event.key)) place.columnRef.current = null
  // AltGr can report Ctrl and Alt together while it types a character, so Alt rules a command out.
  const hasCommand = (event.ctrlKey || event.metaKey) && !event.altKey
  const isHandled = hasCommand
    ? runCommandKey(event, place, session)
    : runKey(event, place, session)
  if (isHandled) event.preventDefault()
  // The page has keys of its own, which mean other things. Two lead to the app's menu.
  if (event.key !== "Alt" && event.key !== "F10") event.stopPropagation()
}

const LOOK_KEYS: Readonly<Record<string, "bold" | "italic" | "underline">> = {
  b: "bold",
  i: "italic",
  u: "underline"
}

function runCommandKey(
  event: KeyboardEvent,
  place: TextKeyPlace,
  session: TextEditingSession
): boolean {
  const { deck, editing } = place
  if (runHistoryKey(deck, event)) return true
  // With Shift or Caps Lock the key arrives as "B", which LOOK_KEYS would not find.
  const key = event.key.toLowerCase()
  if (key === "a") return selectAll(place)
  const look = LOOK_KEYS[key]
  if (!look) return false
  editing.format({ [look]: !presentationSessionFormat(session)[look] })
  return true
}

function runKey(
  event: KeyboardEvent,
  place: TextKeyPlace,
  { anchor, focus, text, paragraph }: TextEditingSession
): boolean {
  const { deck, editing, type } = place
  const isCaret = anchor === focus
  // With a selection and no Shift, an arrow only collapses the selection, which the field does
  // itself.
  const canCross = isCaret || event.shiftKey
  switch (event.key) {
    case "Escape":
      // Out of a cell one comes to its table.
      deck.interaction.selectElements([splitPresentationCellId(paragraph.target.elementId).shapeId])
      // The next key is meant for that already.
      focusSelection()
      void editing.settle()
      return true
    case "Enter":
      // A plain Enter is left to the field and arrives as its input.
      if (!event.shiftKey) return false
      type(LINE_BREAK)
      return true
    case "Tab":
      return openNextCell(place, event.shiftKey ? -1 : 1)
    case "Backspace":
      // Anywhere but at offset 0, or with a selection, the field deletes by itself. Delete mirrors
      // this at the end of the text.
      return isCaret && focus === 0 && joinNeighbour(place, -1)
    case "Delete":
      return isCaret && focus === text.length && joinNeighbour(place, 1)
    case "ArrowLeft":
      return canCross && focus === 0 && crossParagraph(place, -1, event.shiftKey)
    case "ArrowRight":
      return canCross && focus === text.length && crossParagraph(place, 1, event.shiftKey)
    case "ArrowUp":
    case "ArrowDown":
    case "Home":
    case "End":
      return moveByLine(event, place)
    default:
      return false
  }
}

/** Up and down go by what is seen; the field knows no lines. */
function moveByLine({ key, shiftKey }: KeyboardEvent, place: TextKeyPlace): boolean {
  const { editing, open, openText, columnRef } = place
  // With no current drawing to read lines from, the key falls back to the field.
  if (!editing.session || !openText || !open) return false
  const { anchor, focus, affinity } = editing.session
  const at = lineOfPosition(openText, { offset: focus, affinity })
  const line = openText.lines[at]
  if (!line) return false
  const select = (offset: number, side: typeof affinity): true => {
    // With Shift the anchor stays and only the focus moves; without it both land on the same
    // offset.
    editing.moveCaret(shiftKey ? anchor : offset, offset, side)
    return true
  }
  if (key === "Home") return select(line.start, "downstream")
  // Where a line wraps, its end and the start of the next can share an offset; "upstream" keeps
  // the caret on the line it ends.
  if (key === "End") return select(line.end, "upstream")
  const step = key === "ArrowUp" ? -1 : 1
  const next = openText.lines[at + step]
  // Set on the first press only. From x 120 through a line that ends at 60, the press after that
  // aims for 120 again.
  columnRef.current ??= resolveCaret(openText, { offset: focus, affinity })?.x ?? 0
  if (!next) return crossParagraph(place, step, shiftKey)
  const target = offsetAtX(next, columnRef.current)
  return select(target.offset, target.affinity)
}

/** Goes to the next paragraph, or selects on into it. */
function crossParagraph(place: TextKeyPlace, direction: Direction, isSelecting: boolean): boolean {
  const { editing, slide } = place
  const other = neighbourOf(place, direction)
  if (!editing.session || !other) return false
  const edge = direction === -1 ? other.text.length : 0
  // Left and right have cleared the column by now, so they get the edge: the end of the text
  // before, or offset 0 of the one behind.
  const offset = offsetInColumn(place, other, direction) ?? edge
  if (isSelecting) return selectTo(place, other, offset)
  editing.moveTo(slide, other, offset)
  return true
}

/** On the nearest line of a neighbour, below or above the caret. */
function offsetInColumn(
  place: TextKeyPlace,
  neighbour: ParagraphState,
  direction: Direction
): number | undefined {
  const { slide, mounted, open, columnRef } = place
  const owner = openOwner(place)
  if (!mounted || !owner || columnRef.current === null) return undefined
  // The copied owner holds just the neighbour, so no other paragraph is laid out, while `open`
  // still corrects its index if the open text has gained or lost paragraphs.
  const [text] = readOtherTexts(mounted, slide, { ...owner, textParagraphs: [neighbour] }, open)
  // Going up enters at the last line, going down at the first.
  const line = text?.lines.at(direction === -1 ? -1 : 0)
  return line && offsetAtX(line, columnRef.current).offset
}
