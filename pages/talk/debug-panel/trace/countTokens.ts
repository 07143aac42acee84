import { countTokens as count } from "gpt-tokenizer/encoding/o200k_base"

/** In characters. More would take longer than a frame. */
const step = 20_000
/** Texts of requests hold words that open something in the tokenizer's own language. */
const options = { disallowedSpecial: new Set<string>() }

/** The tokens of each text, one after the other, in steps that leave the page time for others. */
export async function countTokens(
  texts: readonly string[],
  signal: AbortSignal
): Promise<readonly number[]> {
  const counts: number[] = []
  for (const text of texts) {
    let tokens = 0
    for (let at = 0; at < text.length && !signal.aborted; at += step) {
      tokens += count(text.slice(at, at + step), options)
      await new Promise((resolve) => setTimeout(resolve))
    }
    counts.push(tokens)
  }
  return counts
}
