import { useEffect, useEffectEvent, useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import {
  findCorrections,
  getPresentationDeckTier,
  isPresentationCanvasDownloadOnly
} from "../../../documents/canvas-records/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import type { TextDraft } from "../../../service/text-drafts/index.ts"
import { useMoveToSavedVersion } from "../../open-canvas/index.ts"
import {
  findNewest,
  getDraftPlace,
  showCanvaDraft,
  toSavedText,
  toSavedVersion
} from "../drafts/canvaDrafts.ts"
import { showDeckDraft } from "../drafts/deckDrafts.ts"
import { useOwnDrafts } from "../drafts/useOwnDrafts.ts"
import { useDraftVersion } from "../drafts/useTextDraftState.ts"

export interface CanvaView {
  readonly canva: CanvasRecord
  /** Null where nothing can be changed. */
  readonly draft: TextDraft | null
  /** Of a presentation, also where it can only be read. */
  readonly deck: DeckDraft | null
  /** Another one means another document: then nothing of the editor goes on. */
  readonly key: number
}

interface OpenCanva {
  readonly canva: CanvasRecord
  readonly versions: readonly CanvasRecord[] | undefined
  /** Whether the person may change documents of this chat. */
  readonly canEdit: boolean
}

/** What the editor of the open document shows, and how long it stays the same editor. */
export function useCanvaView({ canva, versions, canEdit }: OpenCanva): CanvaView {
  const { open, openDeck } = useOwnDrafts()
  const openView = (before: CanvaView | null): CanvaView => {
    const canType = canEdit && canTypeInto(canva, versions ?? [])
    const isDeck = canva.type === "presentation"
    const deck =
      isDeck && !isTooLarge(canva) ? openDeck(canva, canType && isEditableDeck(canva)) : null
    const draft = canType && !isDeck ? open(canva) : null
    const isSame = before !== null && goesOn(before, canva, draft ?? deck)
    return { canva, draft, deck, key: (before?.key ?? 0) + (isSame ? 0 : 1) }
  }
  const [state, setState] = useState(() => ({ canEdit, view: openView(null) }))
  const isNew = !isSameVersion(state.view.canva, canva) || state.canEdit !== canEdit
  // Only then: the first change makes a version with corrections, and typing goes on in the same editor.
  const view = isNew ? openView(state.view) : state.view
  if (isNew) setState({ canEdit, view })

  useFollowDraft(view, versions)
  return view
}

/** The open document is the version that its draft rests on. What others write there joins in. */
function useFollowDraft(
  { canva, draft, deck }: CanvaView,
  versions: readonly CanvasRecord[] | undefined
): void {
  const moveToSaved = useMoveToSavedVersion()
  // Who opens a document means its newest text. That may have come between the press and the panel.
  const goToCorrections = useEffectEvent(() => {
    const corrections = versions && findCorrections(versions, canva)
    if (corrections) moveToSaved(corrections)
  })
  useEffect(() => goToCorrections(), [])
  useEffect(() => (draft ? showCanvaDraft(draft) : undefined), [draft])
  useEffect(() => (deck ? showDeckDraft(deck) : undefined), [deck])
  useEffect(() => {
    const newest = versions && findNewest(versions, getDraftPlace(canva))
    if (!newest) return
    draft?.takeIn(toSavedText(newest))
    if (deck?.canEdit) deck.takeIn(toSavedVersion(newest))
  }, [draft, deck, versions, canva])

  const version = useDraftVersion(draft ?? (deck?.canEdit ? deck : null)) ?? canva.version
  useEffect(() => {
    if (version === canva.version) return
    const next = versions?.find((other) => other.id === canva.id && other.version === version)
    if (next) moveToSaved(next)
  }, [version, versions, canva, moveToSaved])
}

const editableTypes: ReadonlySet<string> = new Set([
  "text/markdown",
  "slides",
  "table",
  "code",
  "react",
  "mermaid",
  "text/html",
  "image/svg+xml",
  "presentation",
  "spreadsheet"
])

const isTooLarge = (canva: CanvasRecord): boolean =>
  isPresentationCanvasDownloadOnly(canva, PRESENTATION_DECK_LIMITS)

export const isEditableDeck = (canva: CanvasRecord): boolean =>
  /^(?:standard|large)$/.test(getPresentationDeckTier(canva, PRESENTATION_DECK_LIMITS).tier)

/** Whoever has corrected a version goes on in the corrections: there is one set of them for each. */
const canTypeInto = (canva: CanvasRecord, versions: readonly CanvasRecord[]): boolean =>
  canva.version > 0 &&
  !canva.readonly &&
  editableTypes.has(canva.type) &&
  (canva.role === "user" || findCorrections(versions, canva) === undefined)

/** To people, a draft and the finished document are one, and so are a version and their first change to it. */
function goesOn(
  before: CanvaView,
  canva: CanvasRecord,
  draft: TextDraft | DeckDraft | null
): boolean {
  if (isSameVersion(before.canva, canva)) return true
  if (draft !== null && draft === (before.draft ?? before.deck)) return true
  if (isOfSameDeck(before.canva, canva)) return true
  const { version, type, messageId, messageVersion } = before.canva
  return (
    version === 0 &&
    canva.version > 0 &&
    type === canva.type &&
    messageId === canva.messageId &&
    messageVersion === canva.messageVersion
  )
}

/** Another version of a deck is looked at where the one before was. One that is being written has only its title. */
const isOfSameDeck = (before: CanvasRecord, canva: CanvasRecord): boolean =>
  before.type === "presentation" &&
  canva.type === "presentation" &&
  before.chatId === canva.chatId &&
  (before.id === canva.id || (canva.version === 0 && before.title === canva.title))

const isSameVersion = (a: CanvasRecord, b: CanvasRecord): boolean =>
  a.chatId === b.chatId && a.id === b.id && a.version === b.version
