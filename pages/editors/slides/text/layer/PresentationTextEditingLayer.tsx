import {
  type ClipboardEvent,
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useRef
} from "react"
import { LINE_BREAK } from "#shared/records/presentations/intents/textIntents.ts"
import type {
  ElementState,
  ParagraphState,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { isComposing } from "../../../rich-text/index.ts"
import {
  hitTestLayouts,
  hitTestTextRegions,
  lineOfPosition,
  type MountedSlide,
  offsetAtX,
  resolveCaret,
  type TextHit
} from "../../../slides-presenter/index.ts"
import { useOpenDeck } from "../../session/DeckSessionContext.ts"
import { elementAt, textOwnerIn } from "../../surface/elementAt.ts"
import { committedRunsOf } from "../model/draftFor.ts"
import type { InputKind } from "../model/draftHistory.ts"
import { presentationSessionFormat } from "../model/TextEditingSession.ts"
import type { InputMirror } from "../PresentationTextEditing.ts"
import { isTextTool } from "../textTools.ts"
import { usePresentationTextEditing } from "../usePresentationTextEditing.ts"
import { toPlainText, toSlideText } from "./clipboardText.ts"
import { drawCaret } from "./drawCaret.ts"
import {
  type DrawnText,
  findDrawnOwner,
  isLetterAt,
  type OpenDrawing,
  readOpenText,
  readOtherTexts
} from "./drawnTexts.ts"
import { selectClicked } from "./openTextAt.ts"
import { selectionOf, syncInput } from "./syncInput.ts"

interface PresentationTextEditingLayerProps {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
}

/**
 * Lies over the slide. What is typed goes into a hidden field, so that keyboard, input methods and clipboard do
 * what they do everywhere; text, caret and selection are those of the slide.
 */
export function PresentationTextEditingLayer({
  slide,
  mounted
}: PresentationTextEditingLayerProps) {
  const t = useTranslations("Slides")
  const { session: deck } = useOpenDeck()
  const { session, preview, editing } = usePresentationTextEditing()
  const input = useRef<HTMLTextAreaElement>(null)
  const mirror = useRef<InputMirror | null>(null)
  const inputKind = useRef<InputKind>("typing")
  const drag = useRef<{ readonly origin: TextHit<DrawnText>; hasMoved: boolean } | null>(null)
  const openText = useRef<DrawnText | null>(null)
  /** Where up and down keep going, through shorter lines. */
  const column = useRef<number | null>(null)

  const isDrawn =
    session !== null &&
    (mounted?.draft
      ? mounted.draft.epoch === session.epoch && mounted.draft.revision === session.contentRevision
      : session.contentRevision === 0)
  const open: OpenDrawing | null =
    session && isDrawn
      ? {
          session,
          drawn:
            mounted?.draft && preview?.revision === mounted.draft.revision
              ? preview.drawn
              : committedRunsOf(session.paragraph)
        }
      : null

  useLayoutEffect(() => {
    if (!session || !input.current) return
    const { activeElement } = document
    const isElsewhere = activeElement !== input.current && !isTextTool(activeElement)
    if (isElsewhere) input.current.focus({ preventScroll: true })
    if (inputKind.current !== "composition") syncInput(input.current, session)
    mirror.current = session
  }, [session])

  useLayoutEffect(() => {
    if (!mounted || !open) return undefined
    const text = readOpenText(mounted, slide, open)
    openText.current = text
    if (!text) return undefined
    const { place, remove } = drawCaret(text, open.session)
    const frame = input.current?.offsetParent?.getBoundingClientRect()
    if (place && frame && input.current) {
      input.current.style.translate = `${place.left - frame.left}px ${place.top - frame.top}px`
      input.current.style.height = `${place.height}px`
    }
    return remove
  })

  useEffect(() => {
    // React's own event also comes with a key press, before the field shows where that leads.
    const followSelection = (): void => {
      const field = input.current
      if (!field || document.activeElement !== field || !mirror.current) return
      const { anchor, focus } = selectionOf(field)
      editing.selectFromInput(mirror.current, anchor, focus)
    }
    document.addEventListener("selectionchange", followSelection)
    // Whoever types fast does so before the event above comes.
    document.addEventListener("keydown", followSelection, { capture: true })
    document.addEventListener("beforeinput", followSelection)
    return () => {
      document.removeEventListener("selectionchange", followSelection)
      document.removeEventListener("keydown", followSelection, { capture: true })
      document.removeEventListener("beforeinput", followSelection)
    }
  }, [editing])

  const hasOpenText = session !== null
  useEffect(() => {
    if (!hasOpenText) return undefined
    // From the tools somebody may go elsewhere than back to the text.
    const followFocus = ({ target }: FocusEvent): void => {
      if (target !== input.current && !isTextTool(target)) void editing.settle()
    }
    document.addEventListener("focusin", followFocus)
    return () => document.removeEventListener("focusin", followFocus)
  }, [editing, hasOpenText])

  const applyInput = (): void => {
    const field = input.current
    if (!field) return
    const { anchor, focus } = selectionOf(field)
    const written = editing.write(field.value, anchor, focus, inputKind.current)
    if (!written) return
    if (inputKind.current !== "composition") {
      inputKind.current = "typing"
      if (written.text !== field.value) syncInput(field, written)
    }
    mirror.current = written
    column.current = null
  }

  const ownerAt = (event: PointerEvent) => {
    const owner = mounted && textOwnerIn(elementAt(mounted, slide, event), slide, mounted, event)
    if (!owner) return null
    const isOpen = owner.elementId === session?.paragraph.target.elementId
    // Shift selects one element more.
    if (event.shiftKey && !isOpen) return null
    // An open text is met beside its letters, too, and so is a cell.
    return { owner, isOpen, isMetWhole: isOpen || owner.kind === "tableCell" }
  }

  /** Whether `textHitAt` finds something. To know what, it has to read all lines of a text. */
  const isOverText = (event: PointerEvent): boolean => {
    const found = ownerAt(event)
    if (!mounted || !found) return false
    const { owner, isMetWhole } = found
    if (isMetWhole || isLetterAt(findDrawnOwner(mounted, slide, owner), event)) return true
    const textParagraphs = owner.textParagraphs.filter(({ text }) => text === "")
    const emptyLines = readOtherTexts(mounted, slide, { ...owner, textParagraphs }, open)
    return hitTestTextRegions(emptyLines, event.clientX, event.clientY) !== null
  }

  /** Null where a press is meant for an element, and not for its text. */
  const textHitAt = (event: PointerEvent): TextHit<DrawnText> | null => {
    const found = ownerAt(event)
    if (!mounted || !found) return null
    const { owner, isOpen, isMetWhole } = found
    const own = isOpen && openText.current && open ? [openText.current] : []
    const texts = [...own, ...readOtherTexts(mounted, slide, owner, open)]
    const { clientX, clientY } = event
    return (
      hitTestTextRegions(texts, clientX, clientY) ??
      (isMetWhole ? hitTestLayouts(texts, clientX, clientY) : null)
    )
  }

  const press = (event: PointerEvent): void => {
    if (event.button !== 0) return
    const hit = textHitAt(event)
    if (!hit) {
      void editing.settle()
      return
    }
    event.preventDefault()
    // The field takes the focus from anybody else.
    if (isTextTool(document.activeElement)) (document.activeElement as HTMLElement).blur()
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { origin: hit, hasMoved: false }
    column.current = null
    const { session } = editing
    const { layout, offset, affinity } = hit
    if (session && layout === openText.current) {
      editing.moveCaret(event.shiftKey ? session.anchor : offset, offset, affinity)
    } else if (!event.shiftKey || !selectTo(layout.paragraph, offset)) {
      editing.begin(slide, layout.paragraph, offset)
    }
    input.current?.focus({ preventScroll: true })
  }

  const move = (event: PointerEvent<HTMLElement>): void => {
    const { session } = editing
    if (event.buttons === 0) {
      event.currentTarget.style.cursor = isOverText(event) ? "text" : ""
      return
    }
    if (!drag.current || !session || !openText.current) return
    const hit = hitTestLayouts([openText.current], event.clientX, event.clientY)
    if (!hit) return
    if (hit.offset !== drag.current.origin.offset) drag.current.hasMoved = true
    if (drag.current.hasMoved) editing.moveCaret(session.anchor, hit.offset, hit.affinity)
  }

  const release = (event: PointerEvent): void => {
    if (drag.current) event.stopPropagation()
  }

  /** Comes after the release, and knows how many there were in a row. */
  const click = (event: MouseEvent): void => {
    const { hasMoved = true, origin } = drag.current ?? {}
    drag.current = null
    if (!hasMoved && origin) selectClicked(editing, origin.affinity, event.detail)
  }

  /** The shape or cell whose text is open. */
  const openOwner = (): ElementState | undefined =>
    slide.elements
      .flatMap((element) => [element, ...(element.table?.cells ?? [])])
      .find(({ elementId }) => elementId === editing.session?.paragraph.target.elementId)

  const neighbour = (direction: -1 | 1): ParagraphState | undefined => {
    const { session } = editing
    const all = openOwner()?.textParagraphs
    if (!session || !all) return undefined
    const { paragraphs } = session.paragraph
    const edge = direction === -1 ? paragraphs[0] : paragraphs.at(-1)
    const place = all.findIndex((one) => one.target.paragraphId === edge?.target.paragraphId)
    return place === -1 ? undefined : all[place + direction]
  }

  /** Takes the break away that stands before or behind the paragraph. */
  const joinNeighbor = (direction: -1 | 1): boolean => {
    const { session } = editing
    const other = neighbour(direction)
    if (!session || !other) return false
    const { paragraphs } = session.paragraph
    const widened = editing.spanTo(
      slide,
      direction === -1 ? [other, ...paragraphs] : [...paragraphs, other]
    )
    if (!widened) return false
    const at = direction === -1 ? widened.focus - 1 : widened.focus
    if (widened.text[at] !== "\n") return false
    editing.write(widened.text.slice(0, at) + widened.text.slice(at + 1), at, at, "isolated")
    return true
  }

  /** On the nearest line of a neighbour, below or above the caret. */
  const offsetInColumn = (other: ParagraphState, direction: -1 | 1): number | undefined => {
    const owner = openOwner()
    if (!mounted || !owner || column.current === null) return undefined
    const [text] = readOtherTexts(mounted, slide, { ...owner, textParagraphs: [other] }, open)
    const line = text?.lines.at(direction === -1 ? -1 : 0)
    return line && offsetAtX(line, column.current).offset
  }

  /** Selects on into another paragraph of the same box. */
  const selectTo = (paragraph: ParagraphState, offset: number): boolean => {
    const { session } = editing
    const all = openOwner()?.textParagraphs ?? []
    const ids = all.map(({ target }) => target.paragraphId)
    const places = [paragraph, ...(session?.paragraph.paragraphs ?? [])].map(({ target }) =>
      ids.indexOf(target.paragraphId)
    )
    if (!session || places.includes(-1)) return false
    const between = all.slice(Math.min(...places), Math.max(...places) + 1)
    editing.spanTo(slide, between, { paragraph, offset })
    return true
  }

  /** Goes to the next paragraph, or selects on into it. */
  const crossParagraph = (direction: -1 | 1, isSelecting: boolean): boolean => {
    const { session } = editing
    const other = neighbour(direction)
    if (!session || !other) return false
    const offset = offsetInColumn(other, direction) ?? (direction === -1 ? other.text.length : 0)
    if (!isSelecting) {
      editing.moveTo(slide, other, offset)
      return true
    }
    return selectTo(other, offset)
  }

  /** In a table. False behind its last cell, where Tab leaves the text as it does elsewhere. */
  const openNextCell = (direction: -1 | 1): boolean => {
    const openId = editing.session?.paragraph.target.elementId
    const tableId = openId?.split("/cell:")[0]
    const cells = slide.elements.find(({ elementId }) => elementId === tableId)?.table?.cells ?? []
    const place = cells.findIndex(({ elementId }) => elementId === openId)
    const [paragraph] = cells[place + direction]?.textParagraphs ?? []
    if (paragraph) editing.moveTo(slide, paragraph, paragraph.text.length)
    return paragraph !== undefined
  }

  /** All paragraphs of the box. */
  const selectAll = (): boolean => {
    const all = openOwner()?.textParagraphs
    const widened = all && editing.spanTo(slide, all)
    if (!widened) return false
    editing.moveCaret(0, widened.text.length, "upstream")
    return true
  }

  /** Up and down go by what is seen; the field knows no lines. */
  const moveByLine = (event: KeyboardEvent): boolean => {
    const { session } = editing
    const text = openText.current
    if (!session || !text || !open) return false
    const { anchor, focus, affinity } = session
    const at = lineOfPosition(text, { offset: focus, affinity })
    const line = text.lines[at]
    if (!line) return false
    const select = (offset: number, side: typeof affinity): true => {
      editing.moveCaret(event.shiftKey ? anchor : offset, offset, side)
      return true
    }
    if (event.key === "Home") return select(line.start, "downstream")
    if (event.key === "End") return select(line.end, "upstream")
    const step = event.key === "ArrowUp" ? -1 : 1
    const next = text.lines[at + step]
    column.current ??= resolveCaret(text, { offset: focus, affinity })?.x ?? 0
    if (!next) return crossParagraph(step, event.shiftKey)
    const place = offsetAtX(next, column.current)
    return select(place.offset, place.affinity)
  }

  const type = (text: string): void => {
    const field = input.current
    if (!field) return
    inputKind.current = "isolated"
    field.setRangeText(text, field.selectionStart, field.selectionEnd, "end")
    applyInput()
  }

  const pressKey = (event: KeyboardEvent): void => {
    const { session } = editing
    if (isComposing(event.nativeEvent) || !session) return
    const { anchor, focus, text } = session
    const isCaret = anchor === focus
    if (!["ArrowUp", "ArrowDown", "Shift"].includes(event.key)) column.current = null
    const hasCommand = event.ctrlKey || event.metaKey
    const isHandled = ((): boolean => {
      if (hasCommand && !event.altKey) {
        const key = event.key.toLowerCase()
        if (key === "z") return deck.stepHistory(event.shiftKey ? "redo" : "undo") || true
        if (key === "y") return deck.stepHistory("redo") || true
        if (key === "a") return selectAll()
        const look = { b: "bold", i: "italic", u: "underline" }[key] as
          | "bold"
          | "italic"
          | "underline"
          | undefined
        if (!look) return false
        editing.format({ [look]: !presentationSessionFormat(session)[look] })
        return true
      }
      switch (event.key) {
        case "Escape":
          // Out of a cell one comes to its table.
          deck.interaction.selectElements([session.paragraph.target.elementId.split("/cell:")[0]!])
          void editing.settle()
          return true
        case "Enter":
          if (!event.shiftKey) return false
          type(LINE_BREAK)
          return true
        case "Tab":
          return openNextCell(event.shiftKey ? -1 : 1)
        case "Backspace":
          return isCaret && focus === 0 && joinNeighbor(-1)
        case "Delete":
          return isCaret && focus === text.length && joinNeighbor(1)
        case "ArrowLeft":
          return (isCaret || event.shiftKey) && focus === 0 && crossParagraph(-1, event.shiftKey)
        case "ArrowRight":
          return (
            (isCaret || event.shiftKey) &&
            focus === text.length &&
            crossParagraph(1, event.shiftKey)
          )
        case "ArrowUp":
        case "ArrowDown":
        case "Home":
        case "End":
          return moveByLine(event)
        default:
          return false
      }
    })()
    if (isHandled) event.preventDefault()
    // The page has keys of its own, which mean other things. Two lead to the app's menu.
    if (event.key !== "Alt" && event.key !== "F10") event.stopPropagation()
  }

  const paste = (event: ClipboardEvent): void => {
    const pasted = event.clipboardData.getData("text/plain")
    const text = toSlideText(pasted)
    event.stopPropagation()
    if (text === pasted) return
    event.preventDefault()
    type(text)
  }
  const copy = (event: ClipboardEvent): void => {
    const field = input.current
    const text = field?.value.slice(field.selectionStart, field.selectionEnd) ?? ""
    event.stopPropagation()
    if (toPlainText(text) === text) return
    event.preventDefault()
    event.clipboardData.setData("text/plain", toPlainText(text))
    if (event.type === "cut") type("")
  }

  return (
    <div
      className="absolute inset-0 overflow-hidden"
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onClick={click}
    >
      {session && (
        <textarea
          ref={input}
          aria-label={t("text")}
          dir="auto"
          spellCheck={false}
          // While the slide is being drawn, the field's own keys lead to where a line begins and ends.
          wrap="off"
          className="pointer-events-none absolute start-0 top-0 w-px resize-none overflow-hidden border-0 p-0 text-base opacity-0 outline-none"
          onInput={applyInput}
          onCompositionStart={() => {
            inputKind.current = "composition"
          }}
          onCompositionEnd={() => {
            // The last input comes before this, and some methods change the text once more.
            applyInput()
            editing.endComposition()
            inputKind.current = "typing"
          }}
          onKeyDown={pressKey}
          onPaste={paste}
          onCopy={copy}
          onCut={copy}
          onBlur={({ relatedTarget }) => {
            if (document.hasFocus() && !isTextTool(relatedTarget)) void editing.settle()
          }}
        />
      )}
    </div>
  )
}
