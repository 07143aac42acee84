const fence = "---"

/** The line that closes the front matter at the start of a text, or null: "---" alone is also a rule. */
export function findFrontMatterEnd(lines: readonly string[]): number | null {
  if (lines[0]?.trim() !== fence) return null
  const end = lines.findIndex((line, index) => index > 0 && line.trim() === fence)
  const hasKey = lines.slice(1, Math.max(end, 1)).some((line) => /^[\w-]+[ \t]*:/.test(line))
  return end > 0 && hasKey ? end : null
}
