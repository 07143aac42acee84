/*
 * Makes an id in the form of a GUID from a hash of the part path and the shape's number, equal for
 * equal input.
 */
import type { PartPath } from "../../office-files/index.ts"

/** `shapeId` is a whole number in decimal digits. */
export function slideNumberFieldId(partPath: PartPath, shapeId: string): string {
  let hash = 2166136261
  for (const character of partPath)
    hash = Math.imul(hash ^ character.codePointAt(0)!, 16777619) >>> 0
  const part = hash.toString(16).padStart(8, "0")
  const shape = BigInt(shapeId).toString(16).slice(-12).padStart(12, "0")
  return `{${part}-0000-4000-8000-${shape}}`
}
