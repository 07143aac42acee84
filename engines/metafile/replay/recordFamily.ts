import type { ReplayContext } from "./ReplayContext.ts"

/**
 * Plays one record of a known type. `rCtx.view` holds it; its fields begin at `dataOff`, and `recSize`
 * counts from its type on. A record too short for its fields does nothing.
 */
export type EmfRecordHandler = (rCtx: ReplayContext, dataOff: number, recSize: number) => void

/** Answers whether the record was of its kind. */
export type EmfRecordFamily = (
  rCtx: ReplayContext,
  recType: number,
  dataOff: number,
  recSize: number
) => boolean

/** A family from a table of its handlers by record type. */
export function recordFamily(handlers: Partial<Record<number, EmfRecordHandler>>): EmfRecordFamily {
  const byType = new Map(
    Object.entries(handlers).map(([recType, handler]) => [Number(recType), handler!])
  )
  return (rCtx, recType, dataOff, recSize) => {
    const handler = byType.get(recType)
    handler?.(rCtx, dataOff, recSize)
    return handler !== undefined
  }
}
