/*
 * Keeps one subagent in two forms: a replica that notifications are reduced into, and the public
 * state made from it, which readers and subscribers get. It reads nothing itself; its owner hands
 * in each new replica, and replacing renews both forms before the state is published. Closing ends
 * the publisher, while the last state can still be looked at.
 */
import type { AppServerChildSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { createAppServerSessionPublisher } from "../publishing/createSubscriptionPublisher.ts"
import { sessionStatePatches, type SessionPatches } from "../publishing/sessionStatePatches.ts"
import {
  subagentSessionFromAppServerState,
  type SubagentParent
} from "../records/subagentSessions.ts"
import { compactCompletedHistoryEntries, publicStateFromReplica } from "../replica/publicState.ts"
import type { AppServerPublicState, AppServerReplicaState } from "../replica/ReplicaState.ts"

/** A subagent whose transcript somebody has looked into, kept current from then on. */
export class AttachedChildSession {
  /** That of its parent: both run in one process. */
  readonly connection: RpcAppServerConnection
  /**
   * Taken when the child was made and not replaced later; its id names the session in the patches.
   */
  readonly summary: AppServerChildSession
  /**
   * Reads the child anew through its owner, which replaces the state of this same object.
   */
  readonly resync: () => Promise<void>
  readonly #parent: SubagentParent
  readonly #publisher = createAppServerSessionPublisher()
  #replica: AppServerReplicaState
  #state: AppServerPublicState

  constructor({
    connection,
    parent,
    replica,
    summary,
    resync
  }: {
    readonly connection: RpcAppServerConnection
    readonly parent: SubagentParent
    readonly replica: AppServerReplicaState
    readonly summary: AppServerChildSession
    readonly resync: () => Promise<void>
  }) {
    this.connection = connection
    this.#parent = parent
    this.summary = summary
    this.resync = resync
    // The public state has to be made first, since compacting the replica takes it as input.
    this.#state = publicStateFromReplica(replica)
    this.#replica = compactCompletedHistoryEntries(replica, this.#state)
  }

  get replica(): AppServerReplicaState {
    return this.#replica
  }

  get state(): AppServerPublicState {
    return this.#state
  }

  get session(): CodeSession {
    return subagentSessionFromAppServerState(this.#state, this.summary, this.#parent)
  }

  /** Whether anything has changed. */
  replaceState(replica: AppServerReplicaState): boolean {
    // The same event id in the same session means that nothing new has come, so nothing is
    // published. The session id is compared too, because an equal event id in another session says
    // nothing.
    const { eventId, session } = this.#replica
    if (replica.eventId === eventId && replica.session.id === session.id) return false
    this.#state = publicStateFromReplica(replica)
    this.#replica = compactCompletedHistoryEntries(replica, this.#state)
    this.#publisher.publish(this.#state)
    return true
  }

  subscribe(): AsyncIterableIterator<SessionPatches, undefined> {
    // Begins with the state held at the time of the call and goes on with what the publisher
    // sends.
    return sessionStatePatches(this.summary.id, this.#state, this.#publisher, allTurns, noCuts)
  }

  close(): void {
    this.#publisher.close()
  }
}

/** Its transcript is short, and comes as a whole. */
const allTurns = () => undefined
const noCuts = () => []
