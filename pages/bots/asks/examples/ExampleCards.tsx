/*
 * Sets the stage for examples of ask cards: a page with an account, navigation and bots around it,
 * and a card for one item. ExamplePage registers the service's answers before its children render,
 * so what they ask for is already there. ExampleCard picks the open card or the record by the
 * item's status. Its handlers do nothing or report success, so using a card changes no item.
 */
import { useState, type ReactNode } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { ExampleBots, type BotAnswers } from "../../procedures/examples/ExampleBots.tsx"
import { AskCard } from "../cards/AskCard.tsx"
import type { AskCardProps, AskWriteState } from "../cards/AskCardProps.ts"
import { AskRecord } from "../cards/AskRecord.tsx"

/**
 * One object for all renders, so the default keeps its identity.
 */
const noAnswers: BotAnswers = {}
const doNothing = (): void => {}
/**
 * Ten seconds before this module was loaded, not before the card is shown.
 */
const longAgo = Date.now() - 10_000

export interface ExamplePageProps {
  /** What the bots' service answers. */
  readonly bots?: BotAnswers
  readonly children: ReactNode
}

/** Somebody is signed in who has connected Gmail, and could connect a calendar. */
export function ExamplePage({ bots = noAnswers, children }: ExamplePageProps) {
  // The initializer runs while the page first renders, ahead of its children. Later renders keep
  // the same store and actions.
  const [{ store, actions }] = useState(() => {
    answerService({
      "user.session": () => aSession(),
      "client.env": () => aClientEnv(),
      "integrations.listForChat": () => ({
        items: [
          aConnector({ name: "gmail", title: "Gmail" }, ready),
          aConnector({ name: "google_calendar", title: "Calendar" })
        ]
      })
    })
    // Navigation goes nowhere: links are built on these three, so following one leaves the example
    // in place.
    const movement = { push: doNothing, replace: doNothing, prefetch: doNothing }
    return {
      store: createAppNavigationLocationStore({ pathname: "/code/inbox", queryString: "" }),
      actions: { ...movement, ...createAppLinks(movement) }
    }
  })
  return (
    <SivoKeybindingProvider>
      <ExampleAccount>
        <AppNavigationProvider store={store} actions={actions}>
          <ExampleBots answers={bots}>{children}</ExampleBots>
        </AppNavigationProvider>
      </ExampleAccount>
    </SivoKeybindingProvider>
  )
}

export interface ExampleCardProps extends Partial<AskCardProps> {
  readonly item: InboxItem
  readonly state?: AskWriteState
}

/** As the inbox shows it, whatever has become of it. */
export function ExampleCard({ item, state, ...props }: ExampleCardProps) {
  // Without a state nothing has been written yet, and the card gets null as for an untouched ask.
  const write = state ? { state, at: longAgo, sendAgain: doNothing } : null
  // The props come last and replace the example values. They also win over the handlers below,
  // because ask is spread after those.
  const ask = { botId: "watcher", botName: "Market watcher", item, write, ...props }
  return item.status === "open" ? (
    <AskCard
      computerCount={2}
      onAnswer={async () => true}
      onDismiss={doNothing}
      onSnooze={doNothing}
      onDecidePlugin={doNothing}
      onOpenDocument={doNothing}
      {...ask}
    />
  ) : (
    <AskRecord {...ask} />
  )
}
