import type { TextBodyProperties } from "../../text/TextBody.ts"

/** One step of inheritance. A text that doesn't shrink has no use for a scale that it inherits. */
export function mergeTextBodyProperties(
  inherited: TextBodyProperties | undefined,
  local: TextBodyProperties | undefined
): TextBodyProperties | undefined {
  const merged = inherited && local ? { ...inherited, ...local } : (local ?? inherited)
  if (!merged || Object.keys(merged).length === 0) return undefined
  const { autoFit } = merged
  if (autoFit === undefined) return merged
  const isShrunk = autoFit === "normAutofit"
  return {
    ...merged,
    fontScale: isShrunk ? (merged.fontScale ?? 1) : 1,
    lnSpcReduction: isShrunk ? (merged.lnSpcReduction ?? 0) : 0
  }
}
