import type { TurnFailed, TurnHost } from "../tools/TurnHost.ts"

/** What the runtime has in place of a model: one way to work on a prompt. */
export interface Script {
  /** Words of a prompt that is meant for it. */
  readonly words: RegExp
  /** Why the turn can't even begin: with this, the runtime answers whoever wanted to start it. */
  readonly refuse?: (prompt: string) => TurnFailed | undefined
  readonly run: (turn: TurnHost) => Promise<unknown>
  /** What the user may want to say next. */
  readonly suggestion?: string
}
