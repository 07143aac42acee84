/*
 * Reads and writes a person's instructions and chat settings, and previews how an answer would
 * sound in a given style.
 */
import type { PersonalizationHandlers } from "#shared/service/personalization.ts"
import { readMemories } from "../chats/memories.ts"
import { readWishes, writeWishes } from "../chats/wishes.ts"
import type { Account } from "../people/Account.ts"
import { personalAnswer, samplePrompts } from "../replies/scenes/everyday.ts"

export const personalization = ({ own }: Account): PersonalizationHandlers => ({
  instructions: () => readWishes(own).instructions,
  saveInstructions: (instructions) => writeWishes(own, { instructions }),
  preview({ style, sample }) {
    // The remainder keeps the index in range: with three prompts, sample 4 gives the second.
    const prompt = samplePrompts[sample % samplePrompts.length]!
    const instructions = { ...style, type: "global" as const }
    // The tried style replaces the saved instructions for this answer only; nothing is written.
    const wishes = { ...readWishes(own), instructions }
    const memories = readMemories(own).map(({ content }) => content)
    return { prompt, answer: personalAnswer(prompt, wishes, memories) }
  },
  chatSettings: () => readWishes(own).chatSettings,
  // The other settings are copied along, because the new `chatSettings` takes the place of the
  // old.
  changeChatSetting: ({ setting, isOn }) =>
    writeWishes(own, { chatSettings: { ...readWishes(own).chatSettings, [setting]: isOn } })
})
