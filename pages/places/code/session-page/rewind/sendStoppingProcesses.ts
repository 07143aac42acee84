import { hasReason, readRefusal } from "../../../../coding/failures/index.ts"

export type RewindOutcome =
  | "sent"
  | "sent_stopping_background_processes"
  | "cancelled"
  /** Another turn has begun while the question was open. */
  | "interrupted"

export interface RewindSending {
  readonly send: (options: { readonly stopBackgroundProcesses: boolean }) => Promise<unknown>
  /** Asks whether these commands may be stopped. */
  readonly confirmStop: (commands: readonly string[]) => Promise<boolean>
  readonly hasTurnStarted: () => boolean
}

/** What still runs belongs to what is taken back. Nobody's server is stopped without a question. */
export async function sendStoppingProcesses({
  send,
  confirmStop,
  hasTurnStarted
}: RewindSending): Promise<RewindOutcome> {
  try {
    await send({ stopBackgroundProcesses: false })
    return "sent"
  } catch (error) {
    const commands = readBlockingCommands(error)
    if (!commands) throw error
    const mayStop = await confirmStop(commands)
    if (hasTurnStarted()) return "interrupted"
    if (!mayStop) return "cancelled"
  }
  await send({ stopBackgroundProcesses: true })
  return "sent_stopping_background_processes"
}

function readBlockingCommands(error: unknown): readonly string[] | undefined {
  const { commands } = readRefusal(error)
  if (!hasReason(error, "background_processes_running") || !Array.isArray(commands))
    return undefined
  return commands.filter((command) => typeof command === "string")
}
