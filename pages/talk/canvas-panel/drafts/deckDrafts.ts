import { z } from "zod"
import { isPresentationCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import { presentationIntentSchema } from "#shared/records/presentations/PresentationIntent.ts"
import {
  isTooLargeSaveError,
  uploadPresentationDeck
} from "../../../documents/canvas-data/index.ts"
import {
  decodeWorkbookBase64BlobBytes,
  getCanvasFilesRef,
  getPresentationDeckTier,
  getPresentationPptxBase64,
  presentationCanvasFileRead,
  replacePresentationCanvasPptx
} from "../../../documents/canvas-records/index.ts"
import { DeckDraft, type DeckFile, type KeptDeck } from "../../../editors/slides/index.ts"
import { type Entries, kept } from "../../../service/kept/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { Drafts, type SavedVersion } from "../../../service/text-drafts/index.ts"
import type { PresentationEditorHandle } from "../../open-canvas/index.ts"
import { createBuildingDeck } from "./buildingDecks.ts"
import {
  type CanvaSaves,
  getDraftPlace,
  getDraftVersion,
  isChangedElsewhere,
  readCurrent,
  saveInTurn,
  toSavedVersion
} from "./canvaDrafts.ts"

const keptDeckSchema: z.ZodType<KeptDeck> = z.object({
  versionId: z.string(),
  pptx: z.instanceof(Blob),
  changedAt: z.number(),
  sent: z.array(z.object({ digest: z.string(), changeCount: z.int() })),
  changes: z.array(presentationIntentSchema)
})

/** What somebody has changed in decks and the service may not have, by their places as JSON. */
export const keptDecks = kept("decks", keptDeckSchema, { limit: null, of: "organization" })

export interface DeckOwner {
  readonly saves: CanvaSaves
  /** Null for a temporary chat: nothing of it may stay on the disk. */
  readonly decks: Entries<KeptDeck> | null
}

const drafts = new Drafts<DeckDraft>()

export const showDeckDraft = drafts.show

/** A deck while it is shown, or while an answer builds it. As with texts, a version of the assistant and its corrections are one. */
export function getDeckDraft(
  canva: CanvasRecord,
  canEdit: boolean,
  { saves, decks }: DeckOwner
): DeckDraft {
  if (canva.version === 0) {
    return drafts.open(JSON.stringify([canva.messageId, canva.id]), createBuildingDeck)
  }
  const place = canEdit ? getDraftPlace(canva) : [canva.chatId, canva.id, canva.version, "read"]
  const name = JSON.stringify(place)
  return drafts.open(name, () => {
    const read = async () => await readDeckFile(canEdit ? await readCurrent(canva, 0) : canva)
    return new DeckDraft({
      read,
      isConflict: isChangedElsewhere,
      ...(canEdit && {
        store: (pptx, expected) => storeDeck(canva, pptx, expected, saves),
        keep: (deck) => (deck ? decks?.write(name, deck) : decks?.forget(name)),
        async readKept() {
          await decks?.whenLoaded()
          return decks?.read(name) ?? null
        }
      })
    })
  })
}

/** What somebody else has made of a deck, to look at. */
export const getOtherDeck = (canva: CanvasRecord, deck: DeckDraft): DeckDraft =>
  drafts.open(JSON.stringify([...getDraftPlace(canva), "other"]), deck.openOther)

/** What is asked of an open deck before something else reads its saved version. */
export const getPresentationEditor = (
  { id }: Pick<CanvasRecord, "id">,
  deck: DeckDraft
): PresentationEditorHandle => ({
  isDirty: deck.hasUnsaved,
  async flush() {
    const isSaved = await deck.flush()
    const version = getDraftVersion(deck)
    if (isSaved && version !== null) return { status: "saved", canvas: { id, version } }
    const { session, error } = deck.getState()
    if (session?.getSnapshot().kind === "crashed") {
      return { status: "failed", code: "editor-crashed" }
    }
    return { status: "failed", code: isTooLargeSaveError(error) ? "too-large" : "request-failed" }
  }
})

/** Large decks come by themselves, apart from their record. */
async function readDeckFile(canva: CanvasRecord): Promise<DeckFile> {
  const { chatId, id: canvasId, version, files } = canva
  const reference = { chatId, canvasId, version, filesRef: getCanvasFilesRef(files) }
  const folder = isPresentationCanvasFolder(canva.folder)
    ? canva.folder
    : (await queryClient.fetchQuery(presentationCanvasFileRead(reference))).folder
  const { maxPptxBytes } = getPresentationDeckTier({ ...canva, folder }, PRESENTATION_DECK_LIMITS)
  return {
    pptx: new Blob([decodeWorkbookBase64BlobBytes(getPresentationPptxBase64(folder) ?? "")]),
    maxPptxBytes,
    version: toSavedVersion(canva)
  }
}

/** What came inside its record goes back inside it. */
const storeDeck = (
  canva: CanvasRecord,
  pptx: Blob,
  expectedVersionId: string,
  saves: CanvaSaves
): Promise<SavedVersion> =>
  saveInTurn(canva, { expectedVersionId, looksAtOthers: true }, async (current, lookAgain) => {
    const { chatId, id, version, role, content, folder } = current
    const save = role === "assistant" ? "create" : "update"
    const uploadDeck = async () => {
      const place = { chatId, canvasId: id, canvasVersion: version }
      const { ref: deckRef } = await uploadPresentationDeck({ ...place, pptx, save })
      // A large one was on its way for minutes.
      await lookAgain()
      return { deckRef }
    }
    const change = {
      content,
      ...(isPresentationCanvasFolder(folder)
        ? {
            folder: replacePresentationCanvasPptx(folder, new Uint8Array(await pptx.arrayBuffer()))
          }
        : await uploadDeck())
    }
    if (save === "create") {
      return toSavedVersion(
        await saves.create({ chatId, parentId: id, parentVersion: version, ...change })
      )
    }
    const answer = await saves.update({ chatId, id, version, ...change })
    return toSavedVersion({ version, contentUpdatedAt: answer?.contentUpdatedAt ?? new Date() })
  })
