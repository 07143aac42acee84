/*
 * Sets up everything around a bot's page for examples, with a bot that is ready and live. The
 * answers go to ExamplePerson, the id to BotIdContext, and a host object to BotPageHostContext,
 * where the children find it.
 */
import { useState, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { aBotState } from "../../../bots/faces/examples/botState.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { BotIdContext } from "../../../bots/procedures/index.ts"
import { createAppCallResults, createOpenApps, ThreadWriting } from "../../../bots/thread/index.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { BotPageHostContext, type BotPageHost } from "../page/BotPageHost.ts"

export const exampleBotId = "market-watcher"

interface ExampleBotPageProps extends Partial<Pick<BotPageHost, "openPanel">> {
  readonly answers?: BotAnswers
  readonly state?: Partial<BotStateView>
  readonly children: ReactNode
}

/**
 * Shared by all renders, so that leaving out the answers doesn't pass a new object each time.
 */
const noAnswers: BotAnswers = {}
const openNothing = () => false

/** The page of a bot, for whatever stands on it. */
export function ExampleBotPage({
  answers = noAnswers,
  state,
  openPanel = openNothing,
  children
}: ExampleBotPageProps) {
  // Built on the first render and then kept, so that the apps, results and writing it holds last
  // across renders. A state or openPanel that changes later doesn't reach it.
  const [host] = useState((): BotPageHost => ({
    botId: exampleBotId,
    bot: { kind: "ready", state: aBotState(state), connection: { kind: "live" } },
    apps: createOpenApps(),
    results: createAppCallResults(),
    shownThreadId: null,
    openThread: () => {},
    openApp: () => {},
    openPanel,
    renderLocalSession: null,
    ownWriting: new ThreadWriting()
  }))
  return (
    <ExamplePerson answers={answers}>
      <BotIdContext value={exampleBotId}>
        <ExampleNavigation>
          <BotPageHostContext value={host}>{children}</BotPageHostContext>
        </ExampleNavigation>
      </BotIdContext>
    </ExamplePerson>
  )
}
