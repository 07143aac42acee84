import type { Preventable } from "#desktop-shell"
import type { deleteStoredSessions } from "../local/retirement/storedSessions.ts"
import type { CodeHost } from "./CodeHost.ts"
import type { CodeSettings } from "./CodeSettings.ts"
import type { QuitGuard } from "./QuitGuard.ts"

export interface InstalledCoding {
  readonly host: CodeHost
  readonly settings: CodeSettings
  readonly quitGuard: QuitGuard
  readonly answer: (request: Request) => Promise<Response>
  /** Sessions of this machine that rest, with all that the app keeps beside them. */
  readonly deleteStored: (sessionIds: readonly string[]) => ReturnType<typeof deleteStoredSessions>
}

let installed: InstalledCoding | null = null

/** Offers it to what lives longer than the app's services. Gives the function that takes it back. */
export function installCoding(coding: InstalledCoding): () => void {
  installed = coding
  return () => {
    if (installed === coding) installed = null
  }
}

/** Pages can ask before the services stand, and after they have gone. */
export const answerCodeRequest = async (request: Request): Promise<Response> =>
  (await installed?.answer(request)) ?? new Response("Not ready", { status: 503 })

export const guardQuitWhileCoding = (event: Preventable): void =>
  void installed?.quitGuard.handleQuitWhileLocalCodeStreaming(event)

export const guardSessionEndWhileCoding = (event: Preventable): boolean =>
  installed?.quitGuard.handleSessionEndWhileLocalCodeStreaming(event) ?? false

export const settleCodeTurn = async (): Promise<void> => installed?.quitGuard.settleCodeTurn()

export const getCoding = (): InstalledCoding | null => installed
