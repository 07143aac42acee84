import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import type { AppServerQuestion } from "#shared/desktop/agent-runtime/callbacks.ts"
import { runCommand } from "../tools/commands/runCommand.ts"
import { SeenFiles } from "../tools/files/SeenFiles.ts"
import type { Tool, ToolContext, ToolHook } from "../tools/Tool.ts"
import type { TurnHost } from "../tools/TurnHost.ts"
import { useTool, type ToolEnd } from "../tools/useTool.ts"

/** How a turn goes by: an agent does the work, and what comes of it is its answer. */
export const withAgent =
  (work: (agent: Agent, turn: TurnHost) => Promise<string>, options: AgentOptions = {}) =>
  async (turn: TurnHost): Promise<string> => {
    const agent = new Agent(turn, options)
    const answer = await work(agent, turn)
    await agent.say(answer)
    return answer
  }

export interface AgentOptions {
  readonly hooks?: readonly ToolHook[]
  /** How long it takes to write three or four words. */
  readonly pieceMs?: number
}

/** How a script talks and works. What a model would decide, the script does. */
export class Agent {
  readonly turn: TurnHost
  /** What the user has said since the turn began. */
  readonly steers: string[] = []
  readonly #context: ToolContext
  readonly #pieceMs: number

  constructor(turn: TurnHost, { hooks = [], pieceMs = 10 }: AgentOptions = {}) {
    this.turn = turn
    this.#context = { turn, seenFiles: new SeenFiles(), hooks }
    this.#pieceMs = pieceMs
  }

  /** Says it as a model does: in pieces, at a pace that can be read. */
  say(text: string): Promise<void> {
    return this.#write("message", text)
  }

  think(text: string): Promise<void> {
    return this.#write("reasoning", text)
  }

  /** One step of the work. What the user has said meanwhile comes first. */
  async use<Input extends object, Value>(
    tool: Tool<Input, Value>,
    input: Input
  ): Promise<ToolEnd<Value>> {
    await this.#listen()
    return useTool(tool, input, this.#context)
  }

  /** The answers in the order of the questions, or nothing when the user gave none. */
  async ask(questions: readonly AppServerQuestion[]): Promise<readonly string[] | undefined> {
    const end = await this.turn.ask({ detail: { kind: "user_input", questions } })
    if (end.status !== "answered" || end.output.type !== "user_input") return undefined
    const { answers, cancelled, canceled } = end.output.result
    if (cancelled || canceled) return undefined
    return questions.map(
      ({ question }) => answers.find((given) => given.question === question)?.answer ?? ""
    )
  }

  /** The absolute path of a file in the session's folder. */
  pathOf(file: string): string {
    return join(this.turn.cwd, file)
  }

  async pause(ms: number): Promise<void> {
    const { signal } = this.turn
    await wait(ms, undefined, { signal }).catch(() => signal.throwIfAborted())
  }

  async #write(type: "message" | "reasoning", text: string): Promise<void> {
    if (this.turn.hasWritten(type, text)) return
    const entry = this.turn.openText(type)
    for (const piece of text.match(/[^]{1,24}(?=\s|$)\s?|[^]{1,24}/gu) ?? []) {
      entry.write(piece)
      if (this.#pieceMs > 0) await this.pause(this.#pieceMs)
    }
    entry.end()
  }

  async #listen(): Promise<void> {
    for (const { text } of this.turn.takeSteers()) {
      this.steers.push(text)
      const commands = [...text.matchAll(/`([^`\n]+)`/g)].map(([, command]) => command!)
      await this.say(
        commands.length > 0
          ? "You want a command in between: I run it first."
          : "I have read what you wrote, and go on with it in mind."
      )
      for (const command of commands) await this.use(runCommand, { command })
    }
  }
}
