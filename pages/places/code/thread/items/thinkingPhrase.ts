/** The keys of a phrase, in the texts of `Code.session.thread.thinking_phrases`. */
export const thinkingPhrases = {
  ordinary: ["tea", "thread", "corners", "pencil", "map"],
  halloween: ["ghosts", "candle"],
  december: ["snow", "lights"]
} as const
export type ThinkingPhrase = (typeof thinkingPhrases)[keyof typeof thinkingPhrases][number]

/** Most turns just think. */
const THINKING_PHRASE_PROBABILITY = 0.15

/** A turn keeps its phrase: only its seed and its date decide. Null for most turns. */
export function getThinkingPhrase(seed: string, startedAt?: Date): ThinkingPhrase | null {
  if (hash(seed) / 2 ** 32 >= THINKING_PHRASE_PROBABILITY) return null
  const isHalloween = startedAt?.getMonth() === 9 && startedAt.getDate() === 31
  const phrases: readonly ThinkingPhrase[] = [
    ...thinkingPhrases.ordinary,
    ...(isHalloween ? thinkingPhrases.halloween : []),
    ...(startedAt?.getMonth() === 11 ? thinkingPhrases.december : [])
  ]
  return phrases[hash(`${seed}:phrase`) % phrases.length] ?? null
}

function hash(text: string): number {
  let value = 0
  for (let place = 0; place < text.length; place += 1) {
    value = (Math.imul(value, 31) + text.charCodeAt(place)) >>> 0
  }
  // Ids differ at their ends: spread what they differ in over all bits.
  value = Math.imul(value ^ (value >>> 16), 0x45d9f3b) >>> 0
  return (value ^ (value >>> 16)) >>> 0
}
