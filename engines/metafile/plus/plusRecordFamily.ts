import type { ReplayContext } from "../replay/ReplayContext.ts"

/**
 * Plays one EMF+ record of a known type. Its data begins at `dataOff` of `rCtx.view` and takes `dataSize`
 * bytes. A record too short for its fields does nothing.
 */
export type PlusRecordHandler = (
  rCtx: ReplayContext,
  flags: number,
  dataOff: number,
  dataSize: number
) => void

/** The handlers of one family, by record type. */
export type PlusRecordTable = ReadonlyMap<number, PlusRecordHandler>

export function plusRecordTable(
  handlers: Partial<Record<number, PlusRecordHandler>>
): PlusRecordTable {
  return new Map(Object.entries(handlers).map(([recType, handler]) => [Number(recType), handler!]))
}
