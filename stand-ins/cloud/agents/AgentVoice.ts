/*
 * Puts an agent's tone and standing instructions into an answer. `adapt` replaces the instructions
 * in the wishes unless the tone is the default one, while `open` and `close` both write from the
 * same trimmed prompt, taken once when the voice is made.
 */
import type { AgentContent } from "#shared/service/agent.ts"
import type { AnswerWriter } from "../answers/AnswerWriter.ts"
import { closeAsTold, openAsTold } from "../answers/instructions.ts"
import { textOf } from "../chats/makeMessages.ts"
import type { Wishes } from "../chats/wishes.ts"

/** Lets an agent speak in place of the assistant. */
export class AgentVoice {
  readonly #agent: AgentContent
  readonly #instructions: string

  constructor(agent: AgentContent) {
    this.#agent = agent
    this.#instructions = textOf(agent.richSystemPrompt).trim()
  }

  /** How the agent answers, whoever asks. */
  adapt(wishes: Wishes): Wishes {
    const { type, preset = "default", custom } = this.#agent.tone
    if (type === "default") return wishes
    // A custom tone with empty or missing text leaves `custom` out, so just the default preset
    // remains.
    const instructions =
      type === "preset"
        ? ({ type: "global", preset } as const)
        : ({ type: "global", preset: "default", ...(custom && { custom }) } as const)
    return { ...wishes, instructions }
  }

  open(answer: AnswerWriter): void {
    openAsTold(answer, this.#instructions)
  }

  close(answer: AnswerWriter): void {
    // An agent's name begins as an empty string, which `??` would let through.
    const name = this.#agent.name || "This agent"
    closeAsTold(answer, this.#instructions, `**${name}** keeps to this:`)
  }
}
