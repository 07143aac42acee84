import type { Runtime } from "./Runtime.ts"

/** Tells the app of sessions whose loop is due, and that nobody has open to run it. */
export function wakeSessions(runtime: Runtime): void {
  const rows = runtime.database.all(
    `SELECT id, conversation FROM session WHERE record ->> 'archivedAt' IS NULL AND EXISTS
     (SELECT 1 FROM json_each(record, '$.loops') WHERE value ->> 'nextFireAt' <= ?)`,
    Date.now()
  )
  for (const { id, conversation } of rows) {
    if (runtime.leases.holderOf(String(conversation)) !== undefined) continue
    for (const channel of runtime.audience("catalogue")) {
      channel.notify("session/attention", { sessionId: String(id) })
    }
  }
}
