/*
 * Answers code procedures inside the page, without a network. The client has a single link that
 * ends the chain: a query or mutation is looked up among the given answers by its path, while a
 * subscription is kept as a follower until it is unsubscribed. ExampleCodeAccess puts that client
 * and its procedures into both contexts, so that the hooks of the pages find them as usual.
 */
import { createTRPCClient, TRPCClientError } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { useState, type ReactNode } from "react"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { queryClient } from "../../query/index.ts"
import { CodeClientContext, CodeProceduresContext } from "../useCodeTRPC.ts"

/** What the code service answers, by the names of its procedures. */
export type CodeAnswers = Readonly<Record<string, (input: never) => unknown>>

interface StreamEvent {
  readonly id: string
  readonly data: unknown
}

/** Stands in for the code service. Tests tell it what to answer, and ask it what it was asked. */
export class ExampleCodeService {
  /**
   * Paths of queries and mutations in the order of their calls, also of those that nobody answers.
   * Subscriptions are not among them.
   */
  readonly asked: string[] = []
  readonly #answers: CodeAnswers
  /**
   * One pair for each subscription. Two to the same path are two members, and each hears every
   * event.
   */
  readonly #followers = new Set<readonly [path: string, follow: (event: StreamEvent) => void]>()

  constructor(answers: CodeAnswers) {
    this.#answers = answers
  }

  /** Tells all who follow what has changed. */
  notify(notification: Notification): void {
    // The notification lies one level down, as followers get the whole event and read its `data`.
    this.tell("notifications.events", { id: notification.id, data: notification })
  }

  /** Tells it to whoever has subscribed to the procedure. */
  tell(path: string, event: StreamEvent): void {
    for (const [followed, follow] of this.#followers) if (followed === path) follow(event)
  }

  /**
   * Set up before the constructor's body runs. That works because the link reads the answers only
   * when a call is made.
   */
  readonly client = createTRPCClient<CodeRouter>({
    links: [
      () =>
        ({ op: { path, input, type } }) =>
          observable((observer) => {
            if (type === "subscription") {
              const follower = [
                path,
                (data: StreamEvent) => observer.next({ result: { type: "data", data } })
              ] as const
              this.#followers.add(follower)
              return () => void this.#followers.delete(follower)
            }
            this.asked.push(path)
            // Being async, it turns a missing answer, one that throws and one that rejects into
            // the same rejection, which reaches the caller as a TRPCClientError.
            const answer = async () => {
              const answerCall = this.#answers[path]
              if (!answerCall) throw new Error(`Nobody answers ${path}`)
              observer.next({ result: { type: "data", data: await answerCall(input as never) } })
              observer.complete()
            }
            answer().catch((cause: Error) => observer.error(TRPCClientError.from(cause)))
            return undefined
          })
    ]
  })
}

interface ExampleCodeAccessProps {
  readonly service: ExampleCodeService
  readonly children: ReactNode
}

/** Whatever stands inside asks this service. */
export function ExampleCodeAccess({ service: { client }, children }: ExampleCodeAccessProps) {
  // Made once, so that the procedures stay the same object from render to render.
  const [procedures] = useState(() => createTRPCOptionsProxy<CodeRouter>({ client, queryClient }))
  return (
    <CodeClientContext value={{ client, procedures }}>
      <CodeProceduresContext value={procedures}>{children}</CodeProceduresContext>
    </CodeClientContext>
  )
}
