/*
 * Keeps in the home's database which process holds which conversation, and believes a row only
 * while Peers says that its process lives. Taking and releasing write the row first and then
 * report the change through the callback, under the session's id instead of the conversation's.
 * Nothing in this class clears the row of a dead process: lookups pass over it, and the next
 * process to take the conversation replaces it.
 */
import type { SessionLease } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { HomeDatabase } from "./HomeDatabase.ts"
import type { Peers } from "./Peers.ts"

/** Who works with which session: one process at a time. */
export class Leases {
  readonly #database: HomeDatabase
  readonly #peers: Peers
  readonly #onChange: (lease: SessionLease) => void

  constructor(database: HomeDatabase, peers: Peers, onChange: (lease: SessionLease) => void) {
    this.#database = database
    this.#peers = peers
    this.#onChange = onChange
  }

  /** Gives the process that has the session already, if there is one. */
  take(conversation: string): number | undefined {
    // The look and the write share one atOnce, or two processes could both find the conversation
    // free and each write itself in.
    const holder = this.#database.atOnce(() => {
      const current = this.holderOf(conversation)
      if (current !== undefined) return current
      this.#database.run("INSERT OR REPLACE INTO lease VALUES (?, ?)", conversation, process.pid)
      return undefined
    })
    // Taking again what this process already holds succeeds like a first take, but without news,
    // as nothing has changed.
    if (holder === process.pid) return undefined
    if (holder === undefined) this.#tell(conversation, process.pid)
    return holder
  }

  release(conversation: string): void {
    const sql = "DELETE FROM lease WHERE conversation = ? AND process = ?"
    // The process in the condition keeps one process from freeing another's lease; where no row
    // goes, nobody is told.
    if (this.#database.run(sql, conversation, process.pid) > 0) this.#tell(conversation, null)
  }

  holderOf(conversation: string): number | undefined {
    const row = this.#database.get("SELECT process FROM lease WHERE conversation = ?", conversation)
    const holder = row && Number(row["process"])
    return holder !== undefined && this.#peers.lives(holder) ? holder : undefined
  }

  list(): SessionLease[] {
    const rows = this.#database.all(
      "SELECT session.id, process FROM lease JOIN session USING (conversation)"
    )
    return rows
      .map((row) => ({ sessionId: String(row["id"]), leaseHolder: Number(row["process"]) }))
      .filter(({ leaseHolder }) => this.#peers.lives(leaseHolder))
  }

  /** What a process held that is gone now. */
  listOf(processId: number): SessionLease[] {
    // Reads the rows and leaves them, so it finds them only until another process takes the
    // conversations over.
    const sql = "SELECT session.id FROM lease JOIN session USING (conversation) WHERE process = ?"
    const rows = this.#database.all(sql, processId)
    return rows.map(({ id }) => ({ sessionId: String(id), leaseHolder: null }))
  }

  #tell(conversation: string, leaseHolder: number | null): void {
    const row = this.#database.get("SELECT id FROM session WHERE conversation = ?", conversation)
    if (row) this.#onChange({ sessionId: String(row["id"]), leaseHolder })
  }
}
