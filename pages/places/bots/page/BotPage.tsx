import { useParams, useSearch } from "@tanstack/react-router"
import { useState, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { botNotificationRoute } from "#shared/records/bots/botNotificationRoute.ts"
import { ChiefWaitingProvider } from "../../../bots/faces/index.ts"
import {
  BotIdContext,
  DadiVudProvider,
  DadiVudStateBoundary
} from "../../../bots/procedures/index.ts"
import { ThreadArrivalsContext, type ThreadArrival } from "../../../bots/thread/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppRedirect, BOT_ASK_PARAM, BOT_THREAD_PARAM } from "../../../service/navigation/index.ts"
import { BotPageContent } from "./BotPageContent.tsx"
import type { RenderLocalSession } from "./BotPageHost.ts"

export interface BotPageProps {
  /** Given where the page can draw coding sessions of this machine. */
  readonly renderLocalSession?: RenderLocalSession
}

/** The page of one bot: the chief's, unless the address names another. Nothing of one comes along to the next. */
export function BotPage({ renderLocalSession }: BotPageProps) {
  const { botId = OSKA_BOT_ID }: Readonly<Record<string, string | undefined>> = useParams({
    strict: false
  })
  const search: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  const { session: account } = useAuthenticatedSession()
  const inboxItemId = search[BOT_ASK_PARAM]
  if (typeof inboxItemId === "string" && search[BOT_THREAD_PARAM] === undefined) {
    // Asks are shown in the inbox.
    return <AppRedirect href={botNotificationRoute({ inboxItemId }, botId)} />
  }
  return (
    <DadiVudProvider>
      <BotIdContext key={botId} value={botId}>
        <ChiefWaitingProvider>
          <DadiVudStateBoundary account={account}>
            <WithArrivals>
              <BotPageContent botId={botId} renderLocalSession={renderLocalSession ?? null} />
            </WithArrivals>
          </DadiVudStateBoundary>
        </ChiefWaitingProvider>
      </BotIdContext>
    </DadiVudProvider>
  )
}

/** Where its reader has left each thread, for as long as the page stays. */
function WithArrivals({ children }: { readonly children: ReactNode }) {
  const [arrivals] = useState(() => new Map<string, ThreadArrival>())
  return <ThreadArrivalsContext value={arrivals}>{children}</ThreadArrivalsContext>
}
