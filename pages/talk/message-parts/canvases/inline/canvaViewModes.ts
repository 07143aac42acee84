/*
 * Remembers for each version of a document how much its card shows, in one page store that all
 * cards share. The hook reads the store and falls back to the caller's default. Its setter writes
 * to the store and also reports a real change to telemetry.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { PageStore, usePageStore } from "../../../../service/account-change/index.ts"
import { getCanvaTracking } from "../../../open-canvas/index.ts"

/** How much a card shows: the begin of its document, or its name alone. */
export type CanvaViewMode = "excerpt" | "title"

/** What people have chosen, by version. */
const viewModes = new PageStore<ReadonlyMap<string, CanvaViewMode>>(new Map())

/**
 * JSON keeps the parts apart, so an id that ends in a digit can't run into the version: "a1" with
 * 2 differs from "a" with 12.
 */
const keyOf = (id: string, version: number): string => JSON.stringify([id, version])

/**
 * Copies the map, so that one already handed out to a reader stays as it was. Nothing is tracked
 * on this path.
 */
export const setCanvaViewMode = (id: string, version: number, mode: CanvaViewMode): void =>
  viewModes.set(new Map(viewModes.get()).set(keyOf(id, version), mode))

export function useCanvaViewMode(canva: CanvasRecord, defaultMode: CanvaViewMode) {
  const { id, version } = canva
  const viewMode = usePageStore(viewModes).get(keyOf(id, version)) ?? defaultMode
  const changeViewMode = (mode: CanvaViewMode): void => {
    // Stored even if the mode is the one shown: a choice equal to the default then holds when the
    // default changes later. Only the tracking below is skipped.
    setCanvaViewMode(id, version, mode)
    if (mode === viewMode) return
    track(TrackingEventName.CANVA_INLINE_VIEW_MODE_CHANGE, {
      ...getCanvaTracking(canva),
      from_mode: viewMode,
      to_mode: mode
    })
  }
  return { viewMode, changeViewMode }
}
