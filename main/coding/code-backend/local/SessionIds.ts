/*
 * Keeps apart the id by which pages know a session and the id that the runtime gives it now.
 * Sessions are learned from their records, and an id nothing was learned about is given back
 * unchanged.
 */
import type { AppServerPublicState } from "../../agent-runtime/index.ts"
import type { AppServerSessionId } from "./LocalBackend.ts"

/** The two ids of sessions that have been compacted. All others have one. */
export class SessionIds {
  readonly #codeIdsByAppServerId = new Map<string, string>()
  readonly #appServerIdsByCodeId = new Map<string, string>()

  learn({ id, formerIds }: Pick<AppServerPublicState["session"], "id" | "formerIds">): void {
    const codeSessionId = formerIds[0]
    if (codeSessionId === undefined) return
    this.#appServerIdsByCodeId.set(codeSessionId, id)
    // With id `c` and former ids `[a, b]`, all three lead to `a`, and `a` leads to `c`.
    for (const known of [id, ...formerIds]) this.#codeIdsByAppServerId.set(known, codeSessionId)
  }

  codeSessionId(appServerSessionId: string): string {
    return this.#codeIdsByAppServerId.get(appServerSessionId) ?? appServerSessionId
  }

  appServerSessionId(codeSessionId: string): AppServerSessionId {
    return (this.#appServerIdsByCodeId.get(codeSessionId) ?? codeSessionId) as AppServerSessionId
  }
}
