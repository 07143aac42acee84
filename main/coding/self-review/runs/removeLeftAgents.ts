import { randomUUID } from "node:crypto"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { readPages } from "../collecting/readPages.ts"
import type { SporlePlaces } from "./SporlePlaces.ts"

/**
 * Removes the projects and sessions of runs that were cut off. The runtime would go on with them, and they
 * would show among the user's own. Nothing may run meanwhile.
 */
export async function removeLeftAgents(
  { projects, sessions }: CodeProcedures,
  { isRunFolder }: SporlePlaces,
  signal: AbortSignal
): Promise<void> {
  // Projects of this machine stand on the first page.
  const { items } = await projects.list.query({ limit: 1 }, { signal })
  for (const project of items) {
    if (project.kind !== "local" || !project.rootPaths.some(isRunFolder)) continue
    const projectId = project.id
    const read = (page: { readonly cursor?: string }) =>
      sessions.list.query({ projectId, limit: 50, includeArchived: true, ...page }, { signal })
    const left: string[] = []
    for await (const page of readPages(read, signal)) left.push(...page.items.map(({ id }) => id))
    for (const id of left) {
      signal.throwIfAborted()
      await sessions.interrupt
        .mutate({ sessionId: id, idempotencyKey: randomUUID() })
        .catch(() => {})
      await sessions.delete.mutate({ id, projectId, idempotencyKey: randomUUID() })
    }
    signal.throwIfAborted()
    await projects.delete.mutate({ id: projectId })
  }
}
