import type { EditableElement } from "../../../office-files/index.ts"

/** How a table's tracks follow its frame: not at all, in proportion, or as told, in EMU. */
export interface TableScaling {
  readonly columns: boolean | readonly number[]
  readonly rows: boolean | readonly number[]
}

/** The `a:tbl` in a frame. */
export function tableIn(frame: EditableElement): EditableElement {
  const table = frame.local === "graphicFrame" && frame.find("graphic", "graphicData", "tbl")
  if (!table) throw new Error(`${frame.name} holds no table`)
  return table
}

export const columnsOf = (table: EditableElement): readonly EditableElement[] =>
  table.child("tblGrid")?.childrenNamed("gridCol") ?? []

export const rowsOf = (table: EditableElement): readonly EditableElement[] =>
  table.childrenNamed("tr")

/** The frame has its new size already. In the end it is as large as the tracks make it. */
export function scaleTable(frame: EditableElement, { columns, rows }: TableScaling): void {
  const table = tableIn(frame)
  const extent = frame.find("xfrm", "ext")
  scaleTracks(columnsOf(table), "w", columns, Number(extent?.get("cx")))
  scaleTracks(rowsOf(table), "h", rows, Number(extent?.get("cy")))
  fitFrame(frame)
}

function scaleTracks(
  tracks: readonly EditableElement[],
  size: "w" | "h",
  scaling: boolean | readonly number[],
  total: number
): void {
  if (scaling === false) return
  const sizes = scaling === true ? scaleToTotal(sizesOf(tracks, size), total) : scaling
  if (sizes.length !== tracks.length) {
    throw new Error(`a table with ${tracks.length} tracks can't have ${sizes.length} sizes`)
  }
  writeSizes(tracks, size, sizes)
}

export const sizesOf = (tracks: readonly EditableElement[], size: "w" | "h"): readonly number[] =>
  tracks.map((track) => Number(track.get(size)) || 0)

export function writeSizes(
  tracks: readonly EditableElement[],
  size: "w" | "h",
  sizes: readonly number[]
): void {
  for (const [place, track] of tracks.entries()) track.set(size, `${Math.round(sizes[place]!)}`)
}

/** In proportion, and whole: what is lost to rounding goes to the next one, so that they fill the total. */
export function scaleToTotal(sizes: readonly number[], total: number): readonly number[] {
  const whole = sum(sizes)
  if (whole === 0) return sizes
  let before = 0
  let end = 0
  return sizes.map((size) => {
    before += size
    const start = end
    end = Math.round((before / whole) * total)
    return end - start
  })
}

/** Some programs stretch rows until they fill the frame, so it is never larger than its table. */
export function fitFrame(frame: EditableElement): void {
  const table = tableIn(frame)
  const extent = frame.find("xfrm", "ext")
  extent?.set("cx", `${sum(sizesOf(columnsOf(table), "w"))}`)
  extent?.set("cy", `${sum(sizesOf(rowsOf(table), "h"))}`)
}

export const sum = (sizes: readonly number[]): number =>
  sizes.reduce((total, size) => total + size, 0)
