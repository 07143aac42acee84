import type { TrueTypeFace } from "./files/parseTrueTypeFace.ts"

type Heights = Pick<
  TrueTypeFace,
  "vdmx" | "winAscent" | "winDescent" | "hheaAscender" | "hheaDescender" | "unitsPerEm"
>

const DEFAULT_CELL = 16

/** Pixels per em for a requested height: negative for the characters', positive for their cell's. */
export function resolvePpem(font: Heights, height: number): number {
  if (height < 0) return Math.round(-height)
  const cell = Math.round(height === 0 ? DEFAULT_CELL : height)
  const listed = ppemOfCell(font, cell)
  if (listed !== null) return listed
  const units = font.winAscent + font.winDescent || font.hheaAscender - font.hheaDescender
  let ppem = Math.max(1, Math.round((cell * font.unitsPerEm) / (units || font.unitsPerEm)))
  while (ppem > 1 && cellHeight(font, ppem) > cell) ppem--
  return ppem
}

/** The size whose cell is that high in the font's own list, or the last one before it. */
function ppemOfCell({ vdmx }: Heights, cell: number): number | null {
  let before: number | null = null
  for (const { ppem, yMax, yMin } of vdmx ?? []) {
    if (yMax - yMin === cell) return ppem
    if (yMax - yMin > cell) return before
    before = ppem
  }
  return null
}

function cellHeight(font: Heights, ppem: number): number {
  const listed = font.vdmx?.find((entry) => entry.ppem === ppem)
  if (listed) return listed.yMax - listed.yMin
  return Math.round(((font.winAscent + font.winDescent) * ppem) / font.unitsPerEm)
}
