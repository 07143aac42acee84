/*
 * Answers requests for a document's deck with the file itself, or with an empty 404. `findDeck`
 * tells the two kinds of address apart and turns refusals into "no deck", so a wrong address and a
 * forbidden one look the same from outside.
 */
import { TRPCError } from "@trpc/server"
import type { IncomingMessage, ServerResponse } from "node:http"
import { PRESENTATION_PPTX_MEDIA_TYPE } from "#shared/records/canvas/canvasFileNames.ts"
import {
  CANVAS_FILES_PATH,
  readCanvasShareFileUrl
} from "#shared/records/canvas/canvasFilePaths.ts"
import type { CanvasShares } from "./CanvasShares.ts"
import type { CanvasStore } from "./CanvasStore.ts"
import { readDeck } from "./storedDecks.ts"

export const isCanvasFile = (url: string): boolean =>
  url.startsWith(CANVAS_FILES_PATH) || readCanvasShareFileUrl(url) !== undefined

/** Gives out the deck of a document of the asker's, or of one that a colleague has shared. */
export function answerCanvasFile(
  { method, url = "" }: IncomingMessage,
  response: ServerResponse,
  store: CanvasStore,
  shares: CanvasShares
): void {
  const deck = method === "GET" ? findDeck(url, store, shares) : undefined
  if (!deck) {
    response.writeHead(404).end()
    return
  }
  response
    .writeHead(200, {
      "content-type": PRESENTATION_PPTX_MEDIA_TYPE,
      "content-length": deck.length,
      "x-content-type-options": "nosniff"
    })
    .end(deck)
}

function findDeck(url: string, store: CanvasStore, shares: CanvasShares): Uint8Array | undefined {
  try {
    const shareId = readCanvasShareFileUrl(url)
    if (shareId !== undefined) return readDeck(shares.read(decodeURIComponent(shareId)))
    // Split before decoding, so that an encoded slash stays within its part. A missing version
    // becomes NaN, which equals no version and ends as a 404.
    const [chatId = "", id = "", version] = url
      .slice(CANVAS_FILES_PATH.length)
      .split("/")
      .map(decodeURIComponent)
    // For a draft the last part counts slides; otherwise it is the version.
    const soFar = store.findDeckSoFar(chatId, id, Number(version))
    return soFar ?? readDeck(store.find(chatId, id, Number(version)))
  } catch (error) {
    // A broken escape such as `%` throws a URIError. Other errors are passed on.
    if (error instanceof TRPCError || error instanceof URIError) return undefined
    throw error
  }
}
