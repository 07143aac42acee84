import { findPlaceAfterKey } from "../../../base/design-system/index.ts"

/**
 * Where a key leads in a list of choices. Null for all other keys. As among a browser's own radio buttons, left leads
 * back in every language.
 */
export const rovingKeyTarget = (key: string, from: number, count: number): number | null =>
  findPlaceAfterKey(key, { from, count, isRing: true })
