import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"

type ProcessConnection = Pick<RpcAppServerConnection, "isOpen" | "processId">

/** The open connections, one for each process. */
export function oneOpenPerProcess<Connection extends ProcessConnection>(
  connections: Iterable<Connection>
): Connection[] {
  const isNew = makeProcessFilter()
  return [...connections].filter((connection) => connection.isOpen() && isNew(connection))
}

/** The first answer that comes. Asks each process once, and starts none: without one there is no answer. */
export async function fromFirstLiveProcess<
  Connection extends Pick<ProcessConnection, "processId">,
  Answer
>(
  connections: Iterable<Connection>,
  ask: (connection: Connection) => Promise<Answer>,
  onFailure?: (connection: Connection, failure: unknown) => void
): Promise<Answer | undefined> {
  const isNew = makeProcessFilter()
  let lastFailure: { readonly cause: unknown } | undefined
  for (const connection of connections) {
    if (!isNew(connection)) continue
    try {
      return await ask(connection)
    } catch (cause) {
      onFailure?.(connection, cause)
      lastFailure = { cause }
    }
  }
  if (lastFailure) throw lastFailure.cause
  return undefined
}

/** Who doesn't say which process it belongs to counts as one of its own. */
function makeProcessFilter() {
  const seen = new Set<number>()
  return (connection: Pick<ProcessConnection, "processId">): boolean => {
    const id = connection.processId()
    if (id === undefined) return true
    if (seen.has(id)) return false
    seen.add(id)
    return true
  }
}
