/*
 * Makes asks of local agents, keeps them in memory and mounts an inbox on top of them.
 * `ExampleAsks` moves an ask from `open` to `settled` when it is answered, and its `service` is
 * what the page reads and answers through. `ExampleInbox` wraps the page in the providers it
 * needs, with `ExamplePlace` turning an address into the location from which the page learns which
 * ask to open.
 */
import { useState, type ReactNode } from "react"
import type { PermissionRequest, PendingAsk, SettledAsk } from "#shared/service/code/callbacks.ts"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ExampleBots, type BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { KivetsInbox } from "../KivetsInbox.tsx"
import { LocalAsksInbox } from "../LocalAsksInbox.tsx"

const MINUTE_MS = 60_000

/**
 * The session id is derived from the id, so `stock` belongs to `session stock`. A link to the ask
 * needs both that session and the ask's own id.
 */
const anAsk = (id: string, title: string, minutesAgo: number) => ({
  sessionId: `session ${id}`,
  title,
  cwd: `/home/nora/${id}`,
  projectId: "p",
  openedAt: Date.now() - minutesAgo * MINUTE_MS
})

/** A session that wants to run a command. */
export const aCommandAsk = (id: string, command: string, minutesAgo = 5): PendingAsk => ({
  ...anAsk(id, `Clean up ${id}`, minutesAgo),
  callback: {
    type: "task_callback",
    callbackId: id,
    callbackName: "ask_user_permission",
    input: {
      effect: {
        toolName: "bash",
        kind: "shell",
        display: { summary: "Deletes what the build has made" },
        detail: { kind: "shell", command }
      },
      options: [
        { optionId: "approve", kind: "allow_once", label: "Allow once" },
        { optionId: "approve_for_session", kind: "allow_session", label: "For this session" },
        { optionId: "deny", kind: "deny", label: "Deny" }
      ]
    } satisfies PermissionRequest,
    result: { status: "pending" }
  }
})

/**
 * Has three questions of different shape: one choice with a recommendation, several choices at
 * once, and one without options.
 */
export const aQuestionAsk = (id: string, minutesAgo = 20): PendingAsk => ({
  ...anAsk(id, "Choose a database", minutesAgo),
  callback: {
    type: "task_callback",
    callbackId: id,
    callbackName: "ask_user_question",
    input: {
      questions: [
        {
          question: "Which one do you lean towards?",
          context: "The project is **no** web server.",
          options: ["SQLite", "PostgreSQL"],
          optionDescriptions: ["One file beside the program.", "A server of its own."],
          recommendedOptions: [true, false]
        },
        { question: "What will be stored?", options: ["Accounts", "Documents"], multiSelect: true },
        { question: "What must never happen to it?", options: [] }
      ]
    },
    result: { status: "pending" }
  }
})

/**
 * Leaves the given ask untouched and returns a settled copy. `minutesAgo` counts back from now to
 * the closing, not from the opening, which stays as the ask has it.
 */
export const settle = (
  ask: PendingAsk,
  value: unknown,
  minutesAgo = 0,
  isDeclined = false
): SettledAsk => ({
  ...ask,
  callback: { ...ask.callback, result: { status: "submitted", value } },
  closedAt: Date.now() - minutesAgo * MINUTE_MS,
  outcome: { kind: "answered", isDeclined }
})

/** Keeps asks as the code service does. */
export class ExampleAsks {
  /** What agents were told. */
  readonly answers: unknown[] = []
  /** Neither reads nor answers get through. */
  isAway = false
  /** Answers get through, and nobody hears of it. */
  isMute = false
  open: readonly PendingAsk[]
  settled: readonly SettledAsk[]
  readonly service: ExampleCodeService

  constructor(open: readonly PendingAsk[], settled: readonly SettledAsk[] = []) {
    this.open = open
    this.settled = settled
    // An arrow function, so `this` is the instance and `isAway` is read at each call. It can
    // therefore be set after the service was made.
    const reach = (): void => {
      if (this.isAway) throw new Error("The runtime is away")
    }
    this.service = new ExampleCodeService({
      "pendingAsks.list": () => {
        reach()
        return { asks: this.open, incomplete: null }
      },
      "pendingAsks.history": () => {
        reach()
        return { asks: this.settled, nextCursor: null }
      },
      "pendingAsks.answer": ({ callbackId, result }: { callbackId: string; result: unknown }) => {
        reach()
        // The first ask with this id is taken, so open asks need different ids.
        const ask = this.open.find(({ callback }) => callback.callbackId === callbackId)
        // An answered ask has left `open`, so a second answer to it ends here and is not noted in
        // `answers`.
        if (!ask) return { answered: false, reason: "callback_closed" }
        this.answers.push(result)
        this.open = this.open.filter((other) => other !== ask)
        this.settled = [settle(ask, result), ...this.settled]
        // The ask has already moved by now. Whoever tries again is told `callback_closed`,
        // although the first answer counted.
        if (this.isMute) throw new Error("The connection was cut")
        return { answered: true }
      }
    })
  }
}

export interface ExampleInboxProps {
  readonly service: ExampleCodeService
  /** For somebody who has some. */
  readonly bots?: BotAnswers
  readonly href?: string
  /** In place of the page. */
  readonly children?: ReactNode
}

/**
 * With `bots`, shows the children, or else the bots' inbox with local asks in it. Without `bots`,
 * it shows the local inbox and does not use the children.
 */
export const ExampleInbox = ({
  service,
  bots,
  href = "/code/inbox",
  children
}: ExampleInboxProps) => (
  <SivoKeybindingProvider>
    <ExampleAccount>
      <ExampleCodeAccess service={service}>
        <ExamplePlace href={href}>
          <ChatInputProvider>
            <div className="flex h-dvh flex-col bg-default">
              {bots ? (
                <ExampleBots answers={bots}>
                  {children ?? <KivetsInbox withLocalAsks />}
                </ExampleBots>
              ) : (
                <LocalAsksInbox />
              )}
            </div>
            <SivoInternalToaster />
          </ChatInputProvider>
        </ExamplePlace>
      </ExampleCodeAccess>
    </ExampleAccount>
  </SivoKeybindingProvider>
)

function ExamplePlace({ href, children }: { readonly href: string; readonly children: ReactNode }) {
  // The initializer runs once per mount, so the store survives renders. A later change of `href`
  // does not move the place.
  const [{ store, actions }] = useState(() => {
    const toPlace = (address: string) => {
      // `URL` needs a base to read a bare path. `/code/inbox?session=a&ask=b` gives the pathname
      // `/code/inbox` and the query string `session=a&ask=b`, without its question mark; with no
      // query it is empty.
      const { pathname, search } = new URL(address, "https://oska.test")
      return { pathname, queryString: search.slice(1) }
    }
    const store = createAppNavigationLocationStore(toPlace(href))
    const go = (address: string) => store.setState(toPlace(address))
    // There is no history here: pushing and replacing both just set the place. The links are built
    // on the same functions, so they act on this store too.
    const movement = { push: go, replace: go, prefetch: () => {} }
    return { store, actions: { ...movement, ...createAppLinks(movement) } }
  })
  return (
    <AppNavigationProvider store={store} actions={actions}>
      {children}
    </AppNavigationProvider>
  )
}
