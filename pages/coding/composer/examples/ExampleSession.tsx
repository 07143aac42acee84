/*
 * Keeps a coding session in memory so that composer examples can run without an agent.
 * ExampleSession answers service reads from fixed values and its own fields, and its turn calls
 * write into `said` what they were told. ExampleSessionPage puts the providers around the example
 * and passes the session down. Beneath them OpenSession subscribes to the state, so a call of
 * change() renders the children anew.
 */
import { useSyncExternalStore, type ReactNode } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import {
  SentMessages,
  CodeSessionActions,
  CodeSessionContext,
  useTurnQueue
} from "../../session/index.ts"
import type { RenderedSessionState, TurnCalls } from "../../session/index.ts"

/**
 * With fewer than two policies SessionApprovalPolicy would render nothing.
 */
const policies = { activeApprovalPolicy: "ask", approvalPolicies: ["ask", "auto", "full"] }
/**
 * One model with several efforts and one with none, so the menu shows a submenu as well as a plain
 * item.
 */
const models = {
  activeModelId: "large",
  configWarnings: [],
  models: [
    {
      id: "large",
      label: "Oska Large",
      reasoningEfforts: ["low", "medium", "high"],
      currentReasoningEffort: "medium"
    },
    { id: "small", label: "Oska Small", reasoningEfforts: [] }
  ]
}

/** An open session whose agent does nothing by itself. `said` has what it was told, and how. */
export class ExampleSession {
  /**
   * One line for each call that got through, such as "sent hello" or "stopped".
   */
  readonly said: string[] = []
  /** Nothing that is told it arrives. */
  isAway = false
  /** Of the machine and of all projects on it. */
  plugins: readonly LocalPlugin[] = []
  /**
   * The answers are functions, so plugins that are set later are found by the next read.
   */
  readonly service = new ExampleCodeService({
    "sessions.byId": () => ({ id: "s", projectId: "p", currentHostKind: "local" }),
    "sessionConfig.listModels": () => models,
    "sessionConfig.listApprovalPolicies": () => policies,
    "sessionConfig.listSkills": () => ({ skills: [] }),
    "sessionConfig.listHostPlugins": () => ({ plugins: this.plugins })
  })
  readonly actions: CodeSessionActions
  #state: RenderedSessionState
  readonly #listeners = new Listeners()

  /**
   * The given state is laid over the defaults one level deep: a contextWindow that is passed
   * replaces the whole default, not single numbers in it.
   */
  constructor(state: Partial<RenderedSessionState> = {}) {
    this.#state = {
      status: "waiting",
      messages: [],
      backgroundProcesses: [],
      subagents: [],
      contextWindow: { usedTokens: 84_000, sizeTokens: 200_000 },
      ...state
    }
    // Makes one recorder for each turn call, with the word that opens its line in `said`. Calls
    // without content, such as an interrupt, leave that word alone.
    const hear =
      (how: string) =>
      async ({ content = [] }: { readonly content?: readonly object[] }) => {
        // Comes before the push, so a call that fails leaves no trace in `said`. In an async
        // function the throw reaches the caller as a rejected promise.
        if (this.isAway) throw new Error("The session is away")
        // A part without a text property is written as "[file]", whatever its type: "see" and an
        // attachment, when sent, give "sent see [file]".
        const words = content.map((part) => ("text" in part ? part.text : "[file]"))
        this.said.push([how, ...words].join(" "))
        return { queueItemId: "new" }
      }
    this.actions = new CodeSessionActions({
      sessionId: "s",
      sentMessages: new SentMessages("s"),
      // Read at the time of the call, because change() replaces the state object.
      getMessages: () => this.#state.messages,
      calls: {
        sendMessage: hear("sent"),
        steerMessage: hear("steered"),
        enqueueMessage: hear("queued"),
        saveQueuedMessageEdit: hear("saved"),
        cancelQueuedMessageEdit: hear("left"),
        removeQueuedMessage: hear("removed"),
        steerQueuedMessage: hear("steered from the queue"),
        resumeQueue: hear("went on"),
        interrupt: hear("stopped"),
        respondToCallback: hear("answered")
      } as unknown as TurnCalls,
      // Looks the item up in the present state, so a test has to put it into turnQueue first.
      holdQueuedMessage: async ({ queueItemId }) =>
        this.#state.turnQueue?.items.find((item) => item.queueItemId === queueItemId) as QueueItem,
      // Hands back a function, since whoever listens expects a way to stop.
      onWork: () => () => {},
      onAnswered: () => {}
    })
  }

  /**
   * Gives the same object until change() runs. useSyncExternalStore compares snapshots by identity
   * and would render without end if a new one were built here.
   */
  readonly getState = (): RenderedSessionState => this.#state
  /**
   * Fields are set up from top to bottom, so #listeners has to stay above this one.
   */
  readonly subscribe = this.#listeners.subscribe
  change(change: Partial<RenderedSessionState>): void {
    // A new object has to be in place before the listeners are told, since they read it at once
    // and an unchanged identity would count as no change.
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }
}

interface ExampleSessionPageProps {
  readonly session: ExampleSession
  readonly children: ReactNode
}

export const ExampleSessionPage = (props: ExampleSessionPageProps) => (
  <SivoKeybindingProvider>
    <ExampleAccount>
      <ExampleCodeAccess service={props.session.service}>
        <ChatInputProvider>
          <OpenSession {...props} />
        </ChatInputProvider>
      </ExampleCodeAccess>
    </ExampleAccount>
  </SivoKeybindingProvider>
)

/**
 * A component of its own, because its hooks have to run beneath the providers that
 * ExampleSessionPage sets up.
 */
function OpenSession({ session, children }: ExampleSessionPageProps) {
  const state = useSyncExternalStore(session.subscribe, session.getState)
  const { actions } = session
  return (
    <CodeSessionContext
      value={{
        sessionId: "s",
        state,
        knownMessages: null,
        isLoadingInitialState: false,
        isReconnecting: false,
        subscriptionError: null,
        refresh: () => {},
        earlierMessages: { hasMore: false, isLoading: false, error: null, load: () => {} },
        turnQueue: useTurnQueue(actions),
        actions,
        sessionDebugStore: undefined
      }}
    >
      {children}
    </CodeSessionContext>
  )
}

/**
 * Answers the service calls for the user's session and for skills, the latter with an empty list.
 */
export const answerForComposer = () =>
  answerService({
    "user.session": () => aSession(),
    "skills.list": () => ({ data: [] })
  })
