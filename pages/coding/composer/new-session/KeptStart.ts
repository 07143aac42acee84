import { z } from "zod"
import { NewSessionSchema } from "#shared/service/code/sessions.ts"
import { kept, type Account, type Entries } from "../../../service/kept/index.ts"
import { editorContentSchema } from "../../../talk/composer/index.ts"
import { getOptimisticSessionId } from "../../session-records/index.ts"
import { getStartPage } from "./getStartPage.ts"

/** A session that was asked for, with its message as it stood in the composer. */
const StartSchema = z.object({
  request: NewSessionSchema,
  message: editorContentSchema,
  /** Nobody knows whether it has begun. Its author was told, and decides what becomes of the message. */
  isUnanswered: z.boolean().optional()
})
export type Start = z.infer<typeof StartSchema>

/** By the id of a project with a page of its own, or "home". */
const sessionStarts = kept("session starts", StartSchema, { limit: null })
const home = "home"

/** The start that a place has asked for last, until the service has answered. */
export class KeptStart {
  readonly #starts: Entries<Start> | undefined
  readonly #name: string

  constructor(account: Account | undefined, projectId: string | null) {
    this.#starts = account && sessionStarts(account)
    this.#name = projectId ?? home
  }

  async whenLoaded(): Promise<Start | null> {
    await this.#starts?.whenLoaded()
    return this.read()
  }

  read(): Start | null {
    return this.#starts?.read(this.#name) ?? null
  }

  write(start: Start | null): void {
    if (start) this.#starts?.write(this.#name, start)
    else this.#starts?.forget(this.#name)
  }

  /** Unless another one was asked for since. */
  forget(idempotencyKey: string): void {
    if (this.read()?.request.idempotencyKey === idempotencyKey) this.write(null)
  }
}

/** The page where a session was begun, and where its message is if it was not made. */
export async function findPageOfStart(
  account: Account | undefined,
  optimisticSessionId: string
): Promise<string> {
  const starts = account && sessionStarts(account)
  await starts?.whenLoaded()
  const [place = home, start] =
    starts
      ?.find()
      .find(
        ([, { request }]) => getOptimisticSessionId(request.idempotencyKey) === optimisticSessionId
      ) ?? []
  return getStartPage(place === home ? null : place, start?.request.agentName)
}
