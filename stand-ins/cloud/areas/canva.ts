/*
 * Joins the requests about canvases to two collaborators: the store, which holds the canvases, and
 * the shares, which publish them. Most requests pass straight through, and only the list, the
 * update and the reading of a shared canvas reshape what comes back.
 */
import type { CanvaHandlers } from "#shared/service/canva.ts"
import type { CanvasShares } from "../canvases/CanvasShares.ts"
import type { CanvasStore } from "../canvases/CanvasStore.ts"
import { withoutStoredDeck } from "../canvases/storedDecks.ts"

export const canva = (store: CanvasStore, shares: CanvasShares): CanvaHandlers => ({
  all: (chatId) => ({ items: store.all(chatId) }),
  create: (canvas) => store.create(canvas),
  update(update) {
    // The page has what it sent: only what the service knows better goes back.
    const { contentUpdatedAt, files } = store.update(update)
    return { contentUpdatedAt, files }
  },
  startPresentationDeckUpload: (upload) => store.startPresentationDeckUpload(upload),
  share: (target) => shares.share(target),
  unshare: (target) => shares.unshare(target),
  getSharedByCanvasId: (target) => shares.stateOf(target),
  // Looked up by the id of the share, not of the canvas. The stored deck is taken off before the
  // answer leaves, and folderUnreadable is set last, so it is false whatever the share holds.
  getShared: (shareId) => ({
    ...withoutStoredDeck(shares.read(shareId)),
    folderUnreadable: false
  })
})
