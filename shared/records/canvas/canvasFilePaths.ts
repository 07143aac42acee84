/** Below it the service gives out stored decks: `CHAT/DOCUMENT/VERSION`. */
export const CANVAS_FILES_PATH = "/api/canvas-files/"
const SHARED_CANVAS_FILE_PATH = "/api/canvas-share-file/"

/** Where the stored deck of a shared document is. */
export const getCanvasShareFileUrl = (shareId: string): string =>
  SHARED_CANVAS_FILE_PATH + encodeURIComponent(shareId)

/** The share's id as it stands there; undefined for any other address. */
export const readCanvasShareFileUrl = (address: string): string | undefined =>
  address.startsWith(SHARED_CANVAS_FILE_PATH)
    ? address.slice(SHARED_CANVAS_FILE_PATH.length)
    : undefined
