import type { DiagnosticPart } from "../../../work/diagnostics/index.ts"
import { readSessionLog } from "../../agent-runtime/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"

type Backend = Pick<RunningAppServerCodeBackend, "connectionPool" | "appServerSessionId">

/** Where the runtime has written down what it did, and what happened in the session that is open. */
export class CodingDiagnostics {
  readonly #backend: () => Backend | null
  /** A runtime that has ended tells nothing any more, and its log is worth most. */
  #logFile: string | null = null

  constructor(backend: () => Backend | null) {
    this.#backend = backend
  }

  noteStart({ connectionPool }: Backend): void {
    this.#logFile = connectionPool.liveCatalogue()?.server()?.logFile ?? null
  }

  /** What it has written belongs to another person. */
  forget(): void {
    this.#logFile = null
  }

  async describe(openSessionId: string | null): Promise<DiagnosticPart> {
    const appServerLogFile = this.#logFile
    if (openSessionId === null) {
      return { appServerLogFile, warnings: ["No coding session was open"] }
    }
    const backend = this.#backend()
    const connection = backend?.connectionPool.liveCatalogue()
    const session =
      backend && connection
        ? await readSessionLog(connection, backend.appServerSessionId(openSessionId)).catch(
            () => undefined
          )
        : undefined
    if (session) return { appServerLogFile, session }
    return { appServerLogFile, warnings: ["The open coding session has no log on this machine"] }
  }
}
