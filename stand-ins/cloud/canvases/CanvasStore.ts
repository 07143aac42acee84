import { TRPCError } from "@trpc/server"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasUpdate, NewCanvas } from "#shared/service/canva.ts"
import type { Chats } from "../chats/Chats.ts"
import { withoutStoredDeck } from "./storedDecks.ts"

/** Longer texts, and files that are larger all together, are refused. */
const longestCanvas = 4_000_000

/** The documents of one person's chats, and what that person makes of them. */
export class CanvasStore {
  readonly #chats: Chats
  readonly #now: () => number

  constructor(chats: Chats, now: () => number) {
    this.#chats = chats
    this.#now = now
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

  create({ chatId, parentId, parentVersion, ...change }: NewCanvas): CanvasRecord {
    const parent = this.find(chatId, parentId, parentVersion)
    const conversation = this.#chats.open(chatId)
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
    return withoutStoredDeck(this.#keep(parent, { ...own, ...change }))
  }

  update({ chatId, id, version, ...change }: CanvasUpdate): CanvasRecord {
    const canvas = this.find(chatId, id, version)
    if (canvas.role !== "user") {
      throw new TRPCError({ code: "BAD_REQUEST", message: "The assistant's versions stay." })
    }
    return this.#keep(canvas, { ...canvas, ...change })
  }

  #keep(before: CanvasRecord, changed: CanvasRecord): CanvasRecord {
    if (this.#chats.find(before.chatId).permission !== "write" || before.readonly) {
      throw new TRPCError({ code: "FORBIDDEN", message: "This document can only be read." })
    }
    const { content, folder = before.folder } = changed
    if (content.length + JSON.stringify(folder ?? null).length > longestCanvas) {
      throw new TRPCError({ code: "PAYLOAD_TOO_LARGE" })
    }
    const kept = { ...changed, folder, contentUpdatedAt: new Date(this.#now()) }
    this.#chats.open(before.chatId).keepCanvas(kept)
    return kept
  }
}
