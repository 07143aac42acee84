/*
 * Derives the look of the text being worked on and the actions that change it. While a text is
 * open, its element supplies the paragraphs and the editing session takes format changes and color
 * previews; otherwise the selection supplies them and changes go to the deck as intents. The
 * values read from the paragraphs pass through the pending formats of the same elements before
 * they are returned, so a choice can show before the deck has it. Paragraph changes go to the deck
 * in both cases, after the session has committed.
 */
import { useSyncExternalStore } from "react"
import type { TextAlignChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { Color } from "../colors/hsva.ts"
import { usePresentationColorPreview } from "../colors/preview/colorPreview.ts"
import { useSelection } from "../selection/useSelection.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { cellsIn, type TablePart, tableRegion } from "../tables/tableGrid.ts"
import { agreedFormat, type SharedFormat } from "../text/model/draftRuns.ts"
import { formatElements, type ParagraphChange } from "./formatElements.ts"
import { useDeckChange } from "./useDeckChange.ts"
import { usePendingFormats, withPendingElementFormats } from "./usePendingFormats.ts"

export interface TextLook {
  /** Those that have the text. */
  readonly elements: readonly ElementState[]
  readonly format: SharedFormat
  /** Of an open text that of the paragraph with the caret. Null where paragraphs differ. */
  readonly align: TextAlignChoice | null
  readonly isBulleted: boolean
  readonly changeFormat: (patch: TextFormatPatch) => Promise<void> | void
  readonly changeParagraphs: (change: ParagraphChange) => Promise<void>
  /** Only tries it; null ends that. */
  readonly previewColor: (color: Color | null) => void
}

/** How the open text looks, or all texts of what is selected. Null when there is none. */
export function useTextLook(): TextLook | null {
  const change = useDeckChange()
  const { slide, elements: selected, tablePart } = useSelection()
  const { texts: editing } = useOpenDeck().session
  // React compares snapshots by identity, so getOpenText has to return the same object until the
  // open text changes; a fresh one for each call would render without end.
  const open = useSyncExternalStore(editing.subscribe, editing.getOpenText)
  const { previewColorOn } = usePresentationColorPreview()
  const { pendingFor, writePending } = usePendingFormats()
  const elements = slide
    ? open
      ? withCells(slide.elements).filter(({ elementId }) => elementId === open.elementId)
      : textsIn(slide, selected, tablePart)
    : []
  const paragraphs = elements.flatMap(({ textParagraphs }) => textParagraphs)
  const [first] = paragraphs
  // Stands below the hooks, since React needs the same hooks in the same order in each render.
  if (!slide || !first) return null

  const opened = editing.session?.paragraph.paragraphs.map(({ target }) => target.paragraphId)
  // With an open text but no session, opened is undefined and nothing passes the filter. The next
  // line then falls back to the first paragraph, and the check for equal alignment holds for the
  // empty list, so align is that paragraph's own.
  const aligned = paragraphs.filter(({ target }) => !open || opened?.includes(target.paragraphId))
  const [{ align } = first] = aligned
  const { format, ...look } = withPendingElementFormats(
    {
      format: open
        ? open.format
        : agreedFormat(paragraphs.flatMap(({ runs }) => runs.map(({ computed }) => computed))),
      align: aligned.every((other) => other.align === align) ? align : null,
      isBulleted: paragraphs.every(({ bulleted }) => bulleted)
    },
    pendingFor(elements)
  )
  // Without runs there may be no font size to agree on, so the size kept for an empty paragraph
  // fills in, and null if that is missing too.
  const isEmpty = paragraphs.every(({ runs }) => runs.length === 0)
  const elementIds = new Set(elements.map(({ elementId }) => elementId))
  return {
    ...look,
    elements,
    format: isEmpty
      ? { ...format, fontSize: format.fontSize ?? first.emptyFontSize ?? null }
      : format,
    changeFormat: (patch) =>
      editing.session
        ? editing.format(patch)
        : writePending({ elementIds, patch }, () =>
            change(formatElements(slide, elements, { patch }))
          ),
    changeParagraphs: (paragraph) =>
      writePending({ elementIds, ...paragraph }, async () => {
        // Has to finish before the session is read: the intent below is then built from the
        // paragraphs as they stand after the commit. A bullet change carries no align and so takes
        // the other branch, which formats the whole element even while its text is open.
        await editing.commit()
        const { target, paragraphs: opened } = editing.session?.paragraph ?? {}
        const { align } = paragraph
        // Of an open text only the paragraph with the caret moves.
        if (target && opened && align) {
          const paragraphCount = opened.length
          await change({ kind: "text.replaceRuns", target, paragraphCount, runs: null, align })
        } else await change(formatElements(slide, elements, paragraph))
      }),
    previewColor(color) {
      // Null passes through the && unchanged, so it ends the preview on either path.
      if (editing.session) editing.previewFormat(color && { color: { kind: "srgb", ...color } })
      else previewColorOn(elements, color && { color, target: "text" })
    }
  }
}

const withCells = (elements: readonly ElementState[]): readonly ElementState[] =>
  elements.flatMap((element) => [element, ...(element.table?.cells ?? [])])

/** With those of the groups among them, or those of a row or column alone. */
function textsIn(
  { elements }: SlideState,
  selected: readonly ElementState[],
  tablePart: TablePart | null
): readonly ElementState[] {
  const [{ table } = {}] = selected
  if (table && tablePart) return cellsIn(table.cells, tableRegion(table, tablePart))
  const inside = new Set(selected.map(({ elementId }) => elementId))
  // Groups come before what is in them.
  for (const { elementId, groupId } of elements) {
    // The set grows during the loop, which is how nested groups work in one pass: with group A
    // selected, group B inside A is added first, and a shape inside B then finds B in the set.
    if (groupId !== null && inside.has(groupId)) inside.add(elementId)
  }
  return withCells(elements.filter(({ elementId }) => inside.has(elementId))).filter(
    ({ textParagraphs }) => textParagraphs.length > 0
  )
}
