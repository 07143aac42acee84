/*
 * Builds the ready-made brushes, pens and fonts once, when the module loads, so each lookup of an
 * index gives the same shared object. Indexes 9 and 15 have no entry and give undefined.
 */
import type { GdiObject } from "../replay/GdiObject.ts"

/**
 * Colours are references with red in the low byte, but the greys used here read the same either
 * way round. Their high byte is zero, so a change of palette leaves them alone.
 */
const brush = (color: number): GdiObject => ({ kind: "brush", style: 0, color, hatch: 0 })
const pen = (color: number): GdiObject => ({ kind: "pen", style: 0, width: 0, color })
const font = (family: string, height: number, pitchAndFamily: number): GdiObject => ({
  kind: "font",
  font: {
    height,
    weight: 400,
    italic: false,
    underline: false,
    strikeOut: false,
    family,
    details: { width: 0, charSet: 0, pitchAndFamily, quality: 0 }
  }
})

/** What every device has without making it, by the low bits of its index. */
export const stockObjects = new Map<number, GdiObject>([
  [0, brush(0xffffff)],
  [1, brush(0xc0c0c0)],
  [2, brush(0x808080)],
  [3, brush(0x404040)],
  [4, brush(0x000000)],
  [5, { kind: "brush", style: 1, color: 0, hatch: 0 }],
  [6, pen(0xffffff)],
  [7, pen(0x000000)],
  [8, { kind: "pen", style: 5, width: 0, color: 0 }],
  [10, font("Terminal", 12, 0x31)],
  [11, font("Courier", 12, 0x31)],
  [12, font("MS Sans Serif", 12, 0x22)],
  [13, font("System", 16, 0x22)],
  [14, font("System", 16, 0x22)],
  [16, font("Fixedsys", 15, 0x31)],
  [17, font("MS Shell Dlg", -11, 0x22)],
  [18, brush(0xffffff)],
  [19, pen(0x000000)]
])
