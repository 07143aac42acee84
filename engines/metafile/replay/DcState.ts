import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import type { ColorAdjustment } from "./ColorAdjustment.ts"
import type { BrushPattern, ColorRef, FontDetails, GdiPalette } from "./GdiObject.ts"

/** What GDI draws with. Colours are CSS hex texts of six digits. */
export interface DcState {
  penColor: string
  /** In logical units. */
  penWidth: number
  penStyle: number
  penExtended?: boolean
  /** The whole style of an extended pen, with its caps and joins. */
  penFlags?: number
  penUserStyle?: readonly number[]
  miterLimit?: number
  brushColor: string
  brushStyle: number
  brushPattern: BrushPattern | null
  brushOrgX: number
  brushOrgY: number
  stretchBltMode: number
  textColor: string
  bkColor: string
  /** 1 transparent, 2 opaque. */
  bkMode: number
  /** Negative for the height of the characters, positive for that of their cell; logical units. */
  fontHeight: number
  fontWeight: number
  fontItalic: boolean
  fontUnderline: boolean
  fontStrikeOut: boolean
  fontFamily: string
  fontEscapementTenthDeg: number
  fontDetails?: FontDetails
  /** Lower-case face names to the families that stand in for them. */
  fontFamilyMap?: Readonly<Record<string, string>>
  rop2: number
  curX: number
  curY: number
  /** 1 alternate, 2 winding. */
  polyFillMode: number
  textAlign: number
  textJustification?: { readonly extra: number; readonly count: number }
  worldTransform: Matrix
  /** 1 counter-clockwise, 2 clockwise. */
  arcDirection?: number
  /** The colours above as their records gave them, for those that name an entry of the palette. */
  colorRefs?: Partial<Record<"pen" | "brush" | "text" | "bk", ColorRef>>
  palette?: GdiPalette
  colorAdjustment?: ColorAdjustment
}

export function defaultState(): DcState {
  return {
    penColor: "#000000",
    penWidth: 1,
    penStyle: 0,
    brushColor: "#ffffff",
    brushStyle: 0,
    brushPattern: null,
    brushOrgX: 0,
    brushOrgY: 0,
    stretchBltMode: 1,
    textColor: "#000000",
    bkColor: "#ffffff",
    bkMode: 2,
    fontHeight: -12,
    fontWeight: 400,
    fontItalic: false,
    fontUnderline: false,
    fontStrikeOut: false,
    fontFamily: "sans-serif",
    fontEscapementTenthDeg: 0,
    rop2: 13,
    curX: 0,
    curY: 0,
    polyFillMode: 1,
    textAlign: 0,
    worldTransform: IDENTITY
  }
}
