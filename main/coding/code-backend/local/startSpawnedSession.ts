import type { z } from "zod"
import type { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { LocalBackend } from "./LocalBackend.ts"

type Spawn = (typeof appRequests)["sessionSpawn/start"]

/** An agent starts a session for its user: it stands in the list under the one that wanted it. */
export async function startSpawnedSession(
  {
    catalogue,
    codeSessionId,
    creation
  }: Pick<LocalBackend, "catalogue" | "codeSessionId" | "creation">,
  order: z.infer<Spawn["params"]>
): Promise<z.infer<Spawn["result"]>> {
  const { idempotencyKey, prompt, title, worktree, model, approvalPolicy } = order
  const parent = await catalogue.readLocalSession(codeSessionId(order.parentSessionId))
  const config = {
    ...(model != null && { model }),
    ...(approvalPolicy != null && { approvalPolicy })
  }
  const session = await creation.create(
    {
      hostKind: "local",
      projectId: parent.projectId,
      idempotencyKey,
      content: [{ type: "text", text: prompt }],
      ...(title != null && { title }),
      ...(worktree && { worktree: { kind: "auto" as const, prompt } }),
      ...(Object.keys(config).length > 0 && { config }),
      startedBySessionId: parent.codeSessionId
    },
    order.cwd ?? undefined
  )
  return { sessionId: session.id, ...(session.title !== undefined && { title: session.title }) }
}
