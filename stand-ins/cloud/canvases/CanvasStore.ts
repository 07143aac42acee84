/*
 * Reads and changes the documents inside one person's chats, which stay the only place where they
 * are kept. Each change starts from a version looked up by `find`, lets `#takeDeck` swap an
 * uploaded deck in, and ends in `#keep`, which checks the right to write and the size before the
 * chat gets the record. A deck takes two calls: the first reserves a place and gives its ref, and
 * a later create or update names that ref once the bytes are there. What goes back to callers of
 * those two has its stored deck taken out, while `find` gives the whole record.
 */
import { TRPCError } from "@trpc/server"
import { PRESENTATION_PPTX_MEDIA_TYPE } from "#shared/records/canvas/canvasFileNames.ts"
import {
  isSpreadsheetCanvasFolder,
  normalizeCanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import type {
  CanvasUpdate,
  DeckUploadPlace,
  DeckUploadStart,
  NewCanvas
} from "#shared/service/canva.ts"
import { nameDraft } from "../answers/AnswerWriter.ts"
import type { Chats } from "../chats/Chats.ts"
import { readPath, type StoredFiles } from "../files/StoredFiles.ts"
import { readDeck, withDeck, withFirstSlides, withoutStoredDeck } from "./storedDecks.ts"

/** Longer texts, and files that are larger all together, are refused. */
const longestCanvas = 4_000_000
/** The app opens workbooks of 25 MB, and sends them as base64. */
const longestWorkbook = 36_000_000

/** The documents of one person's chats, and what that person makes of them. */
export class CanvasStore {
  readonly #chats: Chats
  readonly #now: () => number
  readonly #files: StoredFiles
  readonly #ownerId: string

  constructor(chats: Chats, now: () => number, files: StoredFiles, ownerId: string) {
    this.#chats = chats
    this.#now = now
    this.#files = files
    this.#ownerId = ownerId
  }

  all(chatId: string): CanvasRecord[] {
    return this.#chats.openToRead(chatId).canvas().map(withoutStoredDeck)
  }

  /** With all its files. */
  find(chatId: string, id: string, version: number): CanvasRecord {
    const canvas = this.#chats
      .open(chatId)
      .canvas()
      .find((canvas) => canvas.id === id && canvas.version === version)
    if (!canvas) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such document." })
    return canvas
  }

  /** A deck that an answer is building, with as many slides as it has by now. */
  findDeckSoFar(chatId: string, draftId: string, slideCount: number): Uint8Array | undefined {
    // Matches planned documents by the name of their draft. Without a match, or without a deck in
    // it, the result is undefined, and `answerCanvasFile` then looks for a kept version.
    const canvas = this.#chats
      .open(chatId)
      .plannedCanvases()
      .find(({ identifier, version }) => nameDraft(identifier, version) === draftId)
    const deck = canvas && readDeck(canvas)
    return deck && withFirstSlides(deck, slideCount)
  }

  /** Where a deck is put before the change that names it. */
  startPresentationDeckUpload({
    chatId,
    canvasId,
    canvasVersion,
    deckBytes: size
  }: DeckUploadStart): DeckUploadPlace {
    // Checked before a place is made, so that a document that can only be read leaves no upload
    // behind.
    this.#requireWritable(this.find(chatId, canvasId, canvasVersion))
    if (size > PRESENTATION_DECK_LIMITS.maxEditablePptxBytes) {
      throw new TRPCError({ code: "PAYLOAD_TOO_LARGE" })
    }
    const deck = { name: "deck.pptx", mimeType: PRESENTATION_PPTX_MEDIA_TYPE, type: "pptx", size }
    const [place] = this.#files.createUploads(this.#ownerId, [deck])
    // The ref is the preview address without its leading path, which is the form that `#takeDeck`
    // looks up.
    return { ref: place!.previewUrl.slice(readPath.length), url: place!.uploadUrl }
  }

  /** A deck that was uploaded becomes the document's, as large as it is. */
  #takeDeck<Change extends { readonly deckRef?: string | undefined }>(
    before: CanvasRecord,
    { deckRef, ...change }: Change
  ) {
    if (deckRef === undefined) return change
    const deck = this.#files.get(deckRef)
    const folder = normalizeCanvasFolder(before.folder)
    if (!deck || !folder) throw new TRPCError({ code: "BAD_REQUEST", message: "No such deck." })
    // Uses the ref up: a second change that names it finds no deck and is refused.
    this.#files.remove(deckRef)
    // The type written here is what exempts the record from the text limit in `#keep`. The size is
    // counted from the bytes that arrived, not taken from the announced `deckBytes`.
    return {
      ...change,
      files: { type: "zidova", size: deck.bytes.length, ref: deckRef },
      folder: withDeck(folder, deck.bytes)
    }
  }

  create({ chatId, parentId, parentVersion, ...changed }: NewCanvas): CanvasRecord {
    const parent = this.find(chatId, parentId, parentVersion)
    const change = this.#takeDeck(parent, changed)
    const conversation = this.#chats.open(chatId)
    // A version has at most one correction made through here. Asking again for the same parent
    // overwrites that one: with parent version 1 corrected as version 2, a second call writes
    // version 2 again.
    const earlier = conversation
      .canvas()
      .find(
        (canvas) =>
          canvas.role === "user" &&
          canvas.parentId === parentId &&
          canvas.parentVersion === parentVersion
      )
    const now = new Date(this.#now())
    const own: CanvasRecord = earlier ?? {
      ...parent,
      version: conversation.nextCanvasVersion(parentId),
      role: "user",
      createdAt: now,
      createdById: this.#chats.find(chatId).createdById,
      parentId,
      parentVersion,
      // Right behind the version that it corrects, whatever has been written since then.
      order: parent.order + 0.5
    }
    // The change comes last, so that its fields win over those copied from the parent or the
    // earlier correction.
    return withoutStoredDeck(this.#keep(parent, { ...own, ...change }))
  }

  update({ chatId, id, version, ...change }: CanvasUpdate): CanvasRecord {
    const canvas = this.find(chatId, id, version)
    if (canvas.role !== "user") {
      throw new TRPCError({ code: "BAD_REQUEST", message: "The assistant's versions stay." })
    }
    return withoutStoredDeck(this.#keep(canvas, { ...canvas, ...this.#takeDeck(canvas, change) }))
  }

  #keep(before: CanvasRecord, changed: CanvasRecord): CanvasRecord {
    this.#requireWritable(before)
    // Only an undefined folder falls back to the one before; null stays null and so clears it.
    const { content, folder = before.folder } = changed
    const isStored = changed.files?.type === "zidova"
    const longest = isSpreadsheetCanvasFolder(folder) ? longestWorkbook : longestCanvas
    // Counts characters, not bytes. The `?? null` is needed because `JSON.stringify(undefined)`
    // gives undefined, which has no length.
    if (!isStored && content.length + JSON.stringify(folder ?? null).length > longest) {
      throw new TRPCError({ code: "PAYLOAD_TOO_LARGE" })
    }
    // `CanvasShares` compares this time with that of its copy to tell whether a share is outdated,
    // so each kept change has to set it.
    const kept = { ...changed, folder, contentUpdatedAt: new Date(this.#now()) }
    this.#chats.open(before.chatId).keepCanvas(kept)
    return kept
  }

  #requireWritable({ chatId, readonly }: CanvasRecord): void {
    if (this.#chats.find(chatId).permission === "write" && !readonly) return
    throw new TRPCError({ code: "FORBIDDEN", message: "This document can only be read." })
  }
}
