import { queryOptions } from "@tanstack/react-query"
import {
  PRESENTATION_CANVAS_ENTRY_POINT,
  PRESENTATION_PPTX_MEDIA_TYPE
} from "#shared/records/canvas/canvasFileNames.ts"
import { CANVAS_FILES_PATH } from "#shared/records/canvas/canvasFilePaths.ts"
import {
  isPresentationCanvasFolder,
  type CanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"

/** A deck outlives the view that showed it by this much, so that the next one finds it. */
const PRESENTATION_CANVAS_FILE_HANDOVER_MS = 30_000
const MAX_READ_RETRIES = 3

/** Which version asked, and for which stored files. */
export interface DeckReference {
  readonly chatId: string
  readonly canvasId: string
  readonly version: number
  /** Of `getCanvasFilesRef`. */
  readonly filesRef: string
}

export interface DeckRead extends DeckReference {
  readonly folder: CanvasFolder
}

/** Bytes so far, and of all where the service names them. */
export type OnRead = (progress: { readonly loaded: number; readonly total?: number }) => void

/** Names a set of stored files: another one after each save. */
export const getCanvasFilesRef = (files: CanvasRecord["files"]): string => JSON.stringify(files)

/** The options of the query that fetches a deck from the service's file store. */
export const presentationCanvasFileRead = (reference: DeckReference, onRead?: OnRead) => {
  const { chatId, canvasId, version, filesRef } = reference
  const path = [chatId, canvasId, String(version)].map(encodeURIComponent).join("/")
  return queryOptions({
    queryKey: ["presentation-canvas-file", chatId, canvasId, version, filesRef],
    queryFn: async ({ signal }): Promise<DeckRead> => ({
      ...reference,
      folder: await fetchPresentationCanvasFolder(CANVAS_FILES_PATH + path, signal, onRead)
    }),
    staleTime: Infinity,
    refetchOnWindowFocus: false,
    gcTime: PRESENTATION_CANVAS_FILE_HANDOVER_MS,
    retry: shouldRetryCanvasFileRead
  })
}

/** The options of the query that fetches a deck as far as an answer has built it. */
export const buildingDeckRead = ({
  deckPath,
  deckVersion
}: Pick<PresentationBuildProgress, "deckPath" | "deckVersion">) =>
  queryOptions({
    queryKey: ["building-presentation-file", deckPath, deckVersion],
    queryFn: async ({ signal }): Promise<Blob> => {
      const address = URL.parse(deckPath, location.origin)
      // An answer names no other place.
      if (address?.origin !== location.origin || !address.pathname.startsWith(CANVAS_FILES_PATH)) {
        throw new CanvasFileReadError(404)
      }
      const response = await fetch(address, { signal })
      if (!response.ok) throw new CanvasFileReadError(response.status)
      return await response.blob()
    },
    staleTime: Infinity,
    refetchOnWindowFocus: false,
    gcTime: PRESENTATION_CANVAS_FILE_HANDOVER_MS,
    retry: shouldRetryCanvasFileRead
  })

class CanvasFileReadError extends Error {
  override readonly name = "CanvasFileReadError"
  readonly status: number
  constructor(status: number) {
    super(`The presentation's file was answered with ${status}`)
    this.status = status
  }
}

/** An answer from 400 to 499 is the service's word. */
export const shouldRetryCanvasFileRead = (failureCount: number, error: unknown): boolean =>
  failureCount < MAX_READ_RETRIES &&
  !(error instanceof CanvasFileReadError && error.status >= 400 && error.status < 500)

export async function fetchPresentationCanvasFolder(
  address: string,
  signal: AbortSignal,
  onRead?: OnRead
): Promise<CanvasFolder> {
  const response = await fetch(address, { signal })
  if (!response.ok) throw new CanvasFileReadError(response.status)
  const pptx = await readWhole(response, onRead)
  return {
    kind: "presentation",
    entryPoint: PRESENTATION_CANVAS_ENTRY_POINT,
    files: {
      [PRESENTATION_CANVAS_ENTRY_POINT]: {
        content: await readBlobAsBase64(pptx, signal),
        encoding: "base64",
        mediaType: PRESENTATION_PPTX_MEDIA_TYPE,
        sizeBytes: pptx.size
      }
    }
  }
}

async function readWhole(response: Response, onRead: OnRead | undefined): Promise<Blob> {
  if (!onRead || !response.body) return await response.blob()
  const length = Number(response.headers.get("content-length"))
  const pieces: Uint8Array<ArrayBuffer>[] = []
  let loaded = 0
  for await (const piece of response.body) {
    pieces.push(piece)
    loaded += piece.length
    onRead({ loaded, ...(length > 0 && { total: length }) })
  }
  return new Blob(pieces)
}

/** The browser encodes it outside of the page's thread. */
export async function readBlobAsBase64(blob: Blob, signal?: AbortSignal): Promise<string> {
  signal?.throwIfAborted()
  const reader = new FileReader()
  const abort = () => reader.abort()
  signal?.addEventListener("abort", abort)
  try {
    const address = await new Promise<string>((resolve, reject) => {
      reader.addEventListener("load", () => resolve(reader.result as string))
      reader.addEventListener("error", () =>
        reject(reader.error ?? new Error("The presentation could not be read."))
      )
      reader.addEventListener("abort", () => reject(new DOMException("Aborted", "AbortError")))
      reader.readAsDataURL(blob)
    })
    return address.slice(address.indexOf(",") + 1)
  } finally {
    signal?.removeEventListener("abort", abort)
  }
}

/** The canvas with its deck, or as it was if the deck belongs to another one. */
export function applyPresentationCanvasFolder<Canvas extends CanvasRecord | null | undefined>(
  canvas: Canvas,
  read: DeckRead
): Canvas {
  if (!canvas || !isWaitingForDeck(canvas)) return canvas
  const isItsDeck =
    read.canvasId === canvas.id &&
    read.chatId === canvas.chatId &&
    read.version === canvas.version &&
    read.filesRef === getCanvasFilesRef(canvas.files)
  return isItsDeck ? { ...canvas, folder: read.folder } : canvas
}

/** The same for a record that came again, now with its deck. */
export function applyPresentationCanvasHydration<Canvas extends CanvasRecord | null | undefined>(
  canvas: Canvas,
  hydrated: CanvasRecord
): Canvas {
  if (!canvas || !isWaitingForDeck(canvas)) return canvas
  const isSame = hydrated.id === canvas.id && hydrated.version === canvas.version
  return isSame && isPresentationCanvasFolder(hydrated.folder) ? { ...canvas, ...hydrated } : canvas
}

const isWaitingForDeck = ({ type, folder }: CanvasRecord): boolean =>
  type === "presentation" && !isPresentationCanvasFolder(folder)
