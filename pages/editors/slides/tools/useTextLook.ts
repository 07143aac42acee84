import { useSyncExternalStore } from "react"
import type { TextAlignChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { agreedFormat, type SharedFormat } from "../text/model/draftRuns.ts"
import { presentationSessionFormat } from "../text/model/TextEditingSession.ts"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"

export interface TextLook {
  readonly format: SharedFormat
  /** Null where paragraphs differ. */
  readonly align: TextAlignChoice | null
  readonly isBulleted: boolean
  readonly changeFormat: (patch: TextFormatPatch) => void
  readonly changeParagraphs: (change: ParagraphChange) => void
}

export interface ParagraphChange {
  readonly align?: TextAlignChoice
  readonly bulleted?: boolean
}

/** How the open text looks, or all texts of what is selected. Null when there is none. */
export function useTextLook(change: (intent: PresentationIntent) => void): TextLook | null {
  const { session: deck } = useOpenDeck()
  const { interaction } = deck
  const { session, editing } = usePresentationTextEditing()
  useSyncExternalStore(interaction.subscribe, interaction.getSnapshot)
  const { slide } = interaction
  const open = session?.paragraph.target.elementId
  const all = slide?.elements.flatMap((element) => [element, ...(element.table?.cells ?? [])]) ?? []
  const elements = open
    ? all.filter(({ elementId }) => elementId === open)
    : interaction.selectedElements.filter(({ textParagraphs }) => textParagraphs.length > 0)
  const paragraphs = elements.flatMap(({ textParagraphs }) => textParagraphs)
  const [first] = paragraphs
  if (!slide || !first) return null

  const formatAll = (format: TextFormatChange): void => {
    for (const element of elements) change(formatIntent(slide, element, format))
  }
  return {
    format: session
      ? presentationSessionFormat(session)
      : agreedFormat(paragraphs.flatMap(({ runs }) => runs.map(({ computed }) => computed))),
    align: paragraphs.every(({ align }) => align === first.align) ? first.align : null,
    isBulleted: paragraphs.every(({ bulleted }) => bulleted),
    changeFormat: (patch) => (session ? editing.format(patch) : formatAll({ patch })),
    async changeParagraphs(paragraph) {
      await editing.commit()
      const { target, paragraphs: opened } = editing.session?.paragraph ?? {}
      const { align } = paragraph
      // Of an open text only the paragraph with the caret moves.
      if (target && opened && align) {
        const paragraphCount = opened.length
        change({ kind: "text.replaceRuns", target, paragraphCount, runs: null, align })
      } else formatAll(paragraph)
    }
  }
}

interface TextFormatChange extends ParagraphChange {
  readonly patch?: TextFormatPatch
}

/** Cells are changed by way of their table. */
function formatIntent(
  { slideId, slideNumber }: { readonly slideId: string; readonly slideNumber: number },
  { elementId, kind, groupId }: ElementState,
  format: TextFormatChange
): PresentationIntent {
  const target = { slideId, slideNumber, elementId }
  return kind === "tableCell" && groupId !== null
    ? {
        kind: "table.formatCells",
        target: { ...target, elementId: groupId },
        cellIds: [elementId],
        ...format
      }
    : { kind: "text.formatElement", target, ...format }
}
