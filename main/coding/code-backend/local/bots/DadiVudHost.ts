import type { z } from "zod"
import { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { turnInputToAppServer, type RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import { uuidFromKey } from "../creation/uuidFromKey.ts"
import type { LocalBackend } from "../LocalBackend.ts"

type Backend = Pick<LocalBackend, "attachedSessions" | "catalogue" | "host"> & {
  readonly creation: Pick<LocalBackend["creation"], "create">
  readonly projects: Pick<LocalBackend["projects"], "createLocalProject" | "projects">
}
type Start = (typeof appRequests)["dadiVud/start"]
type Send = (typeof appRequests)["dadiVud/send"]

/** Does work on this machine for bots of the service. */
export class DadiVudHost {
  readonly #backend: Backend

  constructor(backend: Backend) {
    this.#backend = backend
  }

  async start(input: z.infer<Start["params"]>): Promise<z.infer<Start["result"]>> {
    const { botWorkflowId, prompt, title, checkout, starterSessionId, model, approvalPolicy } =
      input
    const folder = await this.#folderOf(checkout)
    const config = {
      ...(model != null && { model }),
      ...(approvalPolicy != null && { approvalPolicy })
    }
    const request: NewSession = {
      hostKind: "local",
      projectId: await this.dadiVudProjectId(folder),
      idempotencyKey: await botKey(botWorkflowId, input.idempotencyKey),
      content: [{ type: "text", text: prompt }],
      ...(title != null && { title }),
      ...(checkout?.kind === "new_worktree" && { worktree: { kind: "auto", prompt } }),
      ...(starterSessionId != null && { startedBySessionId: starterSessionId }),
      spawned: true,
      ...(Object.keys(config).length > 0 && { config })
    }
    const { id } = await this.#backend.creation.create(request)
    return { localSessionId: id, turnId: await this.#firstTurnOf(id) }
  }

  async send(input: z.infer<Send["params"]>): Promise<z.infer<Send["result"]>> {
    const { botWorkflowId, localSessionId, text, senderSessionId, delivery } = input
    const key = await botKey(botWorkflowId, input.idempotencyKey)
    const session = await this.#backend.attachedSessions.require(localSessionId, "hostSend")
    const { turnId } = await session.enqueueMessage(
      turnInputToAppServer([{ type: "text", text }]),
      { idempotencyKey: key, clientMessageId: key },
      {
        sender: { sessionId: senderSessionId, title: "Oska" },
        ...(delivery !== undefined && { delivery })
      }
    )
    return { turnId: turnId ?? null }
  }

  /** The project that has the folder, or a new one for it. */
  async dadiVudProjectId(folder: string): Promise<string> {
    const { projects } = this.#backend
    const root = withoutTrailingSlash(folder)
    const known = (await projects.projects()).find(({ rootPaths }) =>
      rootPaths.some((path) => withoutTrailingSlash(path) === root)
    )
    if (known) return known.id
    return (await projects.createLocalProject(root, root.split("/").at(-1)!)).id
  }

  async #folderOf(checkout: z.infer<Start["params"]>["checkout"]): Promise<string> {
    const named = checkout?.kind === "directory" ? checkout.path : checkout?.repository
    return named ?? this.#backend.host.makeScratchFolder()
  }

  async #firstTurnOf(sessionId: string): Promise<string | null> {
    try {
      const { state } = await this.#backend.catalogue.readLocalSession(sessionId)
      return state.turns[0]?.id ?? null
    } catch {
      return null
    }
  }
}

/** A request that comes again does its work once. */
const botKey = (botWorkflowId: string, idempotencyKey: string): Promise<string> =>
  uuidFromKey(`${botWorkflowId}:${idempotencyKey}`)

const withoutTrailingSlash = (folder: string): string =>
  folder.length > 1 ? folder.replace(/\/+$/, "") || "/" : folder

/** `isAllowed` asks for the user's consent: bots start nothing without it. */
export function answerDadiVudRequests(
  connection: RpcAppServerConnection,
  host: DadiVudHost,
  isAllowed: () => boolean
): () => void {
  const answer =
    <Request extends Start | Send, Result>(
      { params }: Request,
      work: (input: z.infer<Request["params"]>) => Promise<Result>
    ) =>
    async (input: unknown): Promise<Result> => {
      if (!isAllowed()) throw new Error("Bots may not work on this machine")
      return work(params.parse(input) as z.infer<Request["params"]>)
    }
  const stops = [
    connection.answerRequests(
      "dadiVud/start",
      answer(appRequests["dadiVud/start"], (input) => host.start(input))
    ),
    connection.answerRequests(
      "dadiVud/send",
      answer(appRequests["dadiVud/send"], (input) => host.send(input))
    )
  ]
  return () => {
    for (const stop of stops) stop()
  }
}
