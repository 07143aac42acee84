import { hashText } from "#shared/helpers/values/hashText.ts"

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
  if (hashText(seed) / 2 ** 32 >= THINKING_PHRASE_PROBABILITY) return null
  const isHalloween = startedAt?.getMonth() === 9 && startedAt.getDate() === 31
  const phrases: readonly ThinkingPhrase[] = [
    ...thinkingPhrases.ordinary,
    ...(isHalloween ? thinkingPhrases.halloween : []),
    ...(startedAt?.getMonth() === 11 ? thinkingPhrases.december : [])
  ]
  return phrases[hashText(`${seed}:phrase`) % phrases.length] ?? null
}
