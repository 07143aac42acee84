import type { TextBodyProperties } from "../../text/TextBody.ts"

/** One step of inheritance. A text that doesn't shrink has no use for a scale that it inherits. */
export function mergeTextBodyProperties(
  inherited: TextBodyProperties | undefined,
  local: TextBodyProperties | undefined
): TextBodyProperties | undefined {
  const merged = { ...inherited, ...local }
  if (merged.autoFit === "normAutofit")
    return {
      ...merged,
      fontScale: merged.fontScale ?? 1,
      lnSpcReduction: merged.lnSpcReduction ?? 0
    }
  if (merged.autoFit !== undefined) return { ...merged, fontScale: 1, lnSpcReduction: 0 }
  return Object.keys(merged).length > 0 ? merged : undefined
}
