import type { BackgroundProcessOutput } from "#shared/service/code/sideWork.ts"
import { appendBytes } from "./appendBytes.ts"
import { findTextStart } from "./findTextStart.ts"

/** More would cost the page time with each line that comes. */
export const BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES = 256 * 1024

type OutputPage = Extract<BackgroundProcessOutput, { readonly availability: "available" }>

export interface OutputBuffer {
  readonly status: "available"
  /** The newest part of the output. */
  readonly bytes: Uint8Array<ArrayBuffer>
  /** Positions in the whole output: of the first byte held, and after the last one. */
  readonly startCursor: number
  readonly endCursor: number
  /** A page ended before the bytes that are held. */
  readonly reconciliationError: "cursor_regressed" | null
  /** What stands before is gone, or was never asked for. */
  readonly truncatedBefore: boolean
  /** The page itself has let go of earlier bytes. */
  readonly rendererTruncatedBefore: boolean
}

export type ProcessOutputState =
  | { readonly status: "loading" }
  | { readonly status: "unavailable" }
  | OutputBuffer

export interface ProcessOutputAction {
  /** "reset" for a first page, read from the end. */
  readonly type: "reset" | "page"
  readonly page: BackgroundProcessOutput
}

export function reduceBackgroundProcessOutput(
  state: ProcessOutputState,
  { type, page }: ProcessOutputAction
): ProcessOutputState {
  if (page.availability === "unavailable") return { status: "unavailable" }
  if (type === "reset") return bufferFromPage(page, page.hasMore)
  return state.status === "available" ? appendPage(state, page) : bufferFromPage(page)
}

function bufferFromPage(page: OutputPage, hasOmittedEarlier = false): OutputBuffer {
  return trimToLatest({
    status: "available",
    bytes: new Uint8Array(page.bytes),
    startCursor: page.nextCursor - page.bytes.length,
    endCursor: page.nextCursor,
    reconciliationError: null,
    truncatedBefore: page.truncatedBefore || hasOmittedEarlier,
    rendererTruncatedBefore: false
  })
}

function appendPage(buffer: OutputBuffer, page: OutputPage): OutputBuffer {
  const { endCursor, bytes } = buffer
  const truncatedBefore = buffer.truncatedBefore || page.truncatedBefore
  if (page.nextCursor < endCursor) {
    return { ...buffer, truncatedBefore, reconciliationError: "cursor_regressed" }
  }
  if (page.nextCursor === endCursor) return { ...buffer, truncatedBefore }
  const pageStart = page.nextCursor - page.bytes.length
  if (pageStart > endCursor) {
    return { ...bufferFromPage(page, true), rendererTruncatedBefore: true }
  }
  const joined = appendBytes(bytes, page.bytes.subarray(endCursor - pageStart))
  return trimToLatest({ ...buffer, bytes: joined, endCursor: page.nextCursor, truncatedBefore })
}

function trimToLatest(buffer: OutputBuffer): OutputBuffer {
  const { bytes, startCursor } = buffer
  if (bytes.length <= BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES) return buffer
  const cut = findTextStart(bytes, bytes.length - BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES)
  return {
    ...buffer,
    bytes: bytes.subarray(cut),
    startCursor: startCursor + cut,
    rendererTruncatedBefore: true
  }
}
