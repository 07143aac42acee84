export interface TestCounts {
  readonly passed: number
  readonly failed: number
}

/** In characters. Programs sum up their tests at the end. */
const SUMMARY_ROOM = 10_000
const COLOURS = new RegExp(String.raw`\u001B\[[\d;]*m`, "g")

/** How the usual programs sum up their tests, one line or several. */
const summaries: readonly { readonly line: RegExp; readonly isLastOnly?: boolean }[] = [
  { line: /^(?:#|ℹ) (?:pass|fail) \d/ },
  { line: /^\s*Tests:?\s+\d/, isLastOnly: true },
  { line: /^test result: / },
  { line: /^\s*\d+ (?:passing|failing)\b/ },
  { line: /\b\d+ (?:passed|failed)\b.* in [\d.]+ ?s/, isLastOnly: true }
]

/** How many tests have passed and failed, as a command has printed it. Null for other commands. */
export function readTestCounts(output: string): TestCounts | null {
  const lines = output.slice(-SUMMARY_ROOM).replaceAll(COLOURS, "").split("\n")
  for (const { line, isLastOnly = false } of summaries) {
    const found = lines.filter((one) => line.test(one))
    const text = found.slice(isLastOnly ? -1 : 0).join("\n")
    const counts = { passed: count(text, "pass"), failed: count(text, "fail") }
    if (counts.passed + counts.failed > 0) return counts
  }
  return null
}

/** "12 passed", "12 passing" and "pass 12" are the same. */
function count(text: string, word: "pass" | "fail"): number {
  const numbers = text.matchAll(
    new RegExp(String.raw`(\d+) ${word}(?:ed|ing)|\b${word} (\d+)`, "g")
  )
  return Array.from(numbers, ([, before, after]) => Number(before ?? after)).reduce(
    (sum, one) => sum + one,
    0
  )
}
