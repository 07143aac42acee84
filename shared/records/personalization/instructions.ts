/** Ways to answer that have a name. */
export const INSTRUCTION_PRESETS = ["default", "concise", "friendly", "thorough"] as const
export type InstructionPreset = (typeof INSTRUCTION_PRESETS)[number]

/** How much people can write of how they want their answers. */
export const MAX_CUSTOM_INSTRUCTIONS_LENGTH = 4000
