import type { DadiVudClient } from "../../procedures/index.ts"
import type { SendFailure } from "./outbox.ts"

/** A bot that has no thread to write to now. */
export class BotNotReadyError extends Error {
  readonly failure: SendFailure

  constructor(failure: SendFailure) {
    super("The bot has no thread of its own now")
    this.failure = failure
  }
}

/** The thread in which a bot speaks with its user. One that has not begun begins for the message. */
export async function findOwnThread(
  { threads }: Pick<DadiVudClient, "threads">,
  botId: string
): Promise<string> {
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions()
  const standing = await threads.start.mutate({ botId, timezone: timeZone })
  if (standing.kind === "ready") return standing.state.orchestrator.id
  throw new BotNotReadyError(
    standing.kind === "ended"
      ? { kind: "final", reason: "thread_gone" }
      : { kind: "passing", cause: "thread_starting" }
  )
}
