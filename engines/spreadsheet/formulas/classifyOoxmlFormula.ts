/*
 * Sorts the formula of a cell by what can be done with it: compute it, take it from another cell,
 * or show only its stored result. The type from the file is first turned into a kind, and then
 * blank text and the shared index decide the rest.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"

export type OoxmlFormulaKind = "ordinary" | "shared" | "array" | "data-table" | "unknown"

/** A formula as a cell of the file has it. */
export interface OoxmlFormula {
  readonly present: boolean
  readonly type: string | undefined
  readonly text: string
  readonly sharedIndex: number | undefined
}

export type OoxmlFormulaClassification =
  | { readonly kind: "none" }
  | { readonly kind: "ordinary"; readonly text: string }
  /** Only what it came to can be shown. */
  | { readonly kind: "cached-only"; readonly sourceKind: Exclude<OoxmlFormulaKind, "shared"> }
  /** Others take their formula from this one. */
  | { readonly kind: "shared-master"; readonly id: number; readonly text: string }
  | { readonly kind: "shared-follower"; readonly id: number }

export function ooxmlFormulaKind(type: string | undefined): OoxmlFormulaKind {
  switch (type) {
    case undefined:
    // The file may name the default type or leave it out.
    case "normal":
      return "ordinary"
    case "shared":
    case "array":
      return type
    case "dataTable":
      return "data-table"
    default:
      return "unknown"
  }
}

export function classifyOoxmlFormula({
  present,
  type,
  text,
  sharedIndex
}: OoxmlFormula): OoxmlFormulaClassification {
  if (!present) return { kind: "none" }
  const kind = ooxmlFormulaKind(type)
  const isBlank = text.trim() === ""
  if (kind !== "shared") {
    // An ordinary formula without text has nothing to compute, so it falls through to
    // "cached-only".
    if (kind === "ordinary" && !isBlank) return { kind, text }
    return { kind: "cached-only", sourceKind: kind }
  }
  // Without the index, master and followers could not find each other.
  if (sharedIndex === undefined) {
    throw new XlsxRefusalError("malformed_source", "Shared formula is missing its shared index.")
  }
  // With index 3, the cell with the text is the master of 3, and the cells without text follow it.
  return isBlank
    ? { kind: "shared-follower", id: sharedIndex }
    : { kind: "shared-master", id: sharedIndex, text }
}
