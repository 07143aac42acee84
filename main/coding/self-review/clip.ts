const DEFAULT_LENGTH = 1200

/** Trimmed, and at most `length` characters long. A cut shows as an ellipsis. */
export function clip(text: string, length = DEFAULT_LENGTH): string {
  const trimmed = text.trim()
  if (trimmed.length <= length) return trimmed
  // Half of a surrogate pair would show as a broken character.
  const kept = trimmed.slice(0, length - 1).replace(/[\uD800-\uDBFF]$/, "")
  return `${kept.trimEnd()}…`
}
