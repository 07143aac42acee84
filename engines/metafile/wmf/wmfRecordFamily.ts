import type { WmfPlayer } from "./WmfPlayer.ts"

/** Plays one WMF record of a known type. `p.view` holds it from `dataOff` up to `recEnd`. */
export type WmfRecordHandler = (p: WmfPlayer, dataOff: number, recEnd: number) => void

export type WmfRecordTable = ReadonlyMap<number, WmfRecordHandler>

export function wmfRecordTable(
  handlers: Partial<Record<number, WmfRecordHandler>>
): WmfRecordTable {
  return new Map(Object.entries(handlers).map(([recType, handler]) => [Number(recType), handler!]))
}

/** A handler that gets its signed 16-bit parameters, and is left out when the record lacks some. */
export function withWords(
  count: number,
  play: (p: WmfPlayer, ...words: number[]) => void
): WmfRecordHandler {
  return (p, dataOff, recEnd) => {
    if (dataOff + count * 2 > recEnd) return
    const words = Array.from({ length: count }, (_, i) => p.view.getInt16(dataOff + i * 2, true))
    play(p, ...words)
  }
}
