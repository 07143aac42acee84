import type { CombineOp } from "./scanlineRegions.ts"

const ofRegionMode: Partial<Record<number, CombineOp>> = {
  1: "intersect",
  2: "union",
  3: "xor",
  4: "exclude",
  5: "replace"
}
const ofPlusMode: Partial<Record<number, CombineOp>> = {
  0: "replace",
  1: "intersect",
  2: "union",
  3: "xor",
  4: "exclude",
  5: "complement"
}

/** The operation of a GDI region mode. */
export function opOfRegionMode(mode: number): CombineOp {
  return ofRegionMode[mode] ?? "intersect"
}

/** The operation of an EMF+ combine mode. */
export function opOfPlusMode(mode: number): CombineOp {
  return ofPlusMode[mode] ?? "intersect"
}
