import { AsyncLocalStorage } from "node:async_hooks"
import type { PlaceKind } from "./placeKinds.ts"

/** macOS asks the user, and whoever wants in waits. Nobody answers faster than they read. */
const MACOS_WAIT_MS = 20_000

export type MacosAnswer = "allowed" | "refused"

/** What a tool call has met on its way through a Mac's folders. */
export interface MacosRecord {
  /** Its prompt was still open when the wait ended. As the assistant names it. */
  stoppedOn: { readonly place: string } | null
  readonly refused: Set<string>
  readonly placeKinds: Set<PlaceKind>
  readonly macosAnswers: Partial<Record<PlaceKind, MacosAnswer>>
}

export interface MacosCall {
  readonly record: MacosRecord
  readonly signal: AbortSignal
  /** By `performance.now()`. */
  readonly waitEndsBy: (startedAt: number) => number
}

const macosCalls = new AsyncLocalStorage<MacosCall>()

function waitEndsBy(startedAt: number): number {
  return startedAt + MACOS_WAIT_MS
}

export function readMacosCall(): MacosCall | undefined {
  return macosCalls.getStore()
}

/** Whether the running call has met a prompt that is still open. */
export function isStoppedByMacos(): boolean {
  return (readMacosCall()?.record.stoppedOn ?? null) !== null
}

/** Runs a tool call so that no open prompt keeps it for long. */
export async function runWatchingMacos<Result>(
  signal: AbortSignal,
  run: () => Promise<Result>
): Promise<{ readonly result: Result; readonly record: MacosRecord }> {
  const record: MacosRecord = {
    stoppedOn: null,
    refused: new Set(),
    placeKinds: new Set(),
    macosAnswers: {}
  }
  return { result: await macosCalls.run({ record, signal, waitEndsBy }, run), record }
}

/** Null when the user has not answered in time, or the call was taken back. */
export async function waitForAnswer<Answer>(
  answer: Promise<Answer>,
  call: MacosCall | undefined
): Promise<Answer | null> {
  // One open prompt is enough: the call won't come to an end without it.
  if (call?.record.stoppedOn) return null
  const startedAt = performance.now()
  const endsBy = (call?.waitEndsBy ?? waitEndsBy)(startedAt)
  const ended = Promise.withResolvers<null>()
  const end = () => ended.resolve(null)
  const timer = Number.isFinite(endsBy)
    ? setTimeout(end, Math.max(0, endsBy - performance.now()))
    : undefined
  if (call?.signal.aborted) end()
  call?.signal.addEventListener("abort", end, { once: true })
  try {
    return await Promise.race([answer, ended.promise])
  } finally {
    clearTimeout(timer)
    call?.signal.removeEventListener("abort", end)
  }
}
