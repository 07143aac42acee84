import { z } from "zod"
import { knownText } from "../chat/otherText.ts"
import { time } from "./times.ts"

export const BotThreadSchema = z.object({
  id: z.string(),
  title: z.string(),
  handle: z.string(),
  /** "local": it runs as a coding session on one of the user's computers. */
  placement: z.enum(["local", "remote"]),
  kind: knownText<"worker" | "code_remote" | "code_local">(),
  role: knownText<"worker" | "orchestrator">().nullish(),
  status: knownText<"idle" | "starting" | "working" | "unreachable" | "failed" | "archived">(),
  /** Why it never began. */
  startRefusedBy: z.enum(["declined", "expired"]).nullish(),
  statusDetail: z.string().nullish(),
  /** With `end`, its work is over. */
  lastReport: z
    .object({
      headline: z.string(),
      end: knownText<"done" | "blocked" | "failed" | "stopped">().nullish()
    })
    .nullish(),
  updatedAt: time,
  /** Up to there its user has read. */
  seenAt: time.nullish(),
  /** The thread and the message that have started it. */
  startedFrom: z.object({ threadId: z.string(), messageId: z.string() }).nullish(),
  localSessionId: z.string().nullish(),
  /** The installation on whose machine it runs. */
  clientId: z.string().nullish(),
  folder: z.string().nullish(),
  /** Its session in the cloud. */
  sessionId: z.string().nullish(),
  repository: z.string().nullish(),
  pullRequests: z
    .array(
      z.object({
        title: z.string(),
        state: z.string(),
        checks: z.string().nullable(),
        url: z.string()
      })
    )
    .nullish()
})
export type BotThread = z.infer<typeof BotThreadSchema>

/** What the machine with this `clientId` runs for a bot. */
export interface LiveLocalSession {
  readonly threadId: string
  readonly handle: string
  readonly localSessionId: string
  readonly clientId: string | null
}

/** An archived thread has none any more: the machine that runs it stops it at its next look. */
export const liveLocalSessions = (threads: readonly BotThread[]): LiveLocalSession[] =>
  threads.flatMap(({ id, handle, placement, status, localSessionId, clientId }) =>
    placement === "local" && status !== "archived" && localSessionId != null
      ? [{ threadId: id, handle, localSessionId, clientId: clientId ?? null }]
      : []
  )
