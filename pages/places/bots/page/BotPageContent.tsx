/*
 * Decides from the followed state what a bot's page shows. While the bot is coming or running, its
 * panels stand around its own thread or a loader; otherwise a frame says why there is nothing. The
 * current name is laid over the state first, so that all below reads the same one, and what the
 * bot owned is remembered for the states that no longer tell.
 */
import { useMemo, useState } from "react"
import { SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useKivetName } from "../../../bots/faces/index.ts"
import { useSharedBotState, type BotView } from "../../../bots/procedures/index.ts"
import type { BotPageHost } from "./BotPageHost.ts"
import { BotPanels } from "./BotPanels.tsx"
import { ConnectionLine } from "./ConnectionLine.tsx"
import { belongingsOf, type BotBelongings } from "./newBotLossLine.ts"
import { NotReadyFrame } from "./NotReadyFrame.tsx"
import { RemoteThread } from "./RemoteThread.tsx"
import { useListLiveChonk } from "./useListLiveChonk.ts"
import { isComing, WhyNot } from "./WhyNot.tsx"

type BotPageContentProps = Pick<BotPageHost, "botId" | "renderLocalSession">

/** A bot as it stands: its threads once it runs, and else why there are none. */
export function BotPageContent({ botId, renderLocalSession }: BotPageContentProps) {
  const t = useTranslations("Bots.page")
  const followed = useSharedBotState({ start: true })
  const name = useKivetName(followed)
  // An unknown or equal name gives back the same view object, so nothing below sees a change that
  // isn't one.
  const view = useMemo(() => withName(followed, name), [followed, name])
  const state = view.kind === "ready" ? view.state : null
  useListLiveChonk(botId, followed)
  // Null unless the bot is ready, and then the hook answers with what it saw last.
  const had = useBelongings(state && belongingsOf(state))
  const bot = name ?? "none"
  // Start and ready share this branch, so the panels keep their place and state when the loader
  // gives way to the thread.
  if (isComing(view)) {
    return (
      <>
        {view.kind === "ready" && (
          <ConnectionLine connection={view.connection} botName={view.state.botName} />
        )}
        <div className="min-h-0 flex-1">
          <BotPanels botId={botId} bot={view} name={name} renderLocalSession={renderLocalSession}>
            {state ? (
              // It may have begun anew elsewhere.
              <RemoteThread key={state.orchestrator.id} thread={state.orchestrator} />
            ) : (
              <div className="flex size-full items-center justify-center">
                <SivoLoader aria-label={t("starting", { bot })} />
              </div>
            )}
          </BotPanels>
        </div>
      </>
    )
  }
  return (
    <NotReadyFrame title={view.kind === "refused" ? null : name}>
      <WhyNot view={view} bot={bot} had={had} />
    </NotReadyFrame>
  )
}

/** A new name shows on all of the page at once. */
const withName = (view: BotView, name: string | null): BotView =>
  view.kind === "ready" && name !== null && name !== view.state.botName
    ? { ...view, state: { ...view.state, botName: name } }
    : view

/** What the bot had when this page saw it last. */
function useBelongings(now: BotBelongings | null): BotBelongings | null {
  const [known, setKnown] = useState(now)
  // Compared as text, because the object can be a new one at each render. Compared by identity, it
  // would set the state during each render and never come to rest.
  if (now === null || JSON.stringify(now) === JSON.stringify(known)) return known
  setKnown(now)
  return now
}
