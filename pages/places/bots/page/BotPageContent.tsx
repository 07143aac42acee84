import { useMemo, useState } from "react"
import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useKivetName } from "../../../bots/faces/index.ts"
import { useSharedBotState, type BotView } from "../../../bots/procedures/index.ts"
import type { BotPageHost } from "./BotPageHost.ts"
import { BotPanels } from "./BotPanels.tsx"
import { CenteredNote } from "./CenteredNote.tsx"
import { ConnectionLine } from "./ConnectionLine.tsx"
import { belongingsOf, newBotLossLine, type BotBelongings } from "./newBotLossLine.ts"
import { NotReadyFrame } from "./NotReadyFrame.tsx"
import { RemoteThread } from "./RemoteThread.tsx"
import { useListLiveChonk } from "./useListLiveChonk.ts"

type BotPageContentProps = Pick<BotPageHost, "botId" | "renderLocalSession">

/** A bot as it stands: its threads once it runs, and else why there are none. */
export function BotPageContent({ botId, renderLocalSession }: BotPageContentProps) {
  const t = useTranslations("Bots.page")
  const followed = useSharedBotState({ start: true })
  const name = useKivetName(followed)
  const view = useMemo(() => withName(followed, name), [followed, name])
  const state = view.kind === "ready" ? view.state : null
  useListLiveChonk(botId, followed)
  const had = useBelongings(state && belongingsOf(state))
  const bot = name ?? "none"
  if (isComing(view)) {
    return (
      <>
        {view.kind === "ready" && (
          <ConnectionLine connection={view.connection} botName={view.state.botName} />
        )}
        <div className="min-h-0 flex-1">
          <BotPanels botId={botId} bot={view} name={name} renderLocalSession={renderLocalSession}>
            {state ? (
              <RemoteThread thread={state.orchestrator} />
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

type ComingBot = Extract<BotView, { readonly kind: "ready" | "starting" | "not_started" }>

const isComing = (view: BotView): view is ComingBot =>
  view.kind === "ready" || view.kind === "starting" || view.kind === "not_started"

/** A new name shows on all of the page at once. */
const withName = (view: BotView, name: string | null): BotView =>
  view.kind === "ready" && name !== null && name !== view.state.botName
    ? { ...view, state: { ...view.state, botName: name } }
    : view

interface WhyNotProps {
  readonly view: Exclude<BotView, ComingBot>
  readonly bot: string
  readonly had: BotBelongings | null
}

/** Why a bot has no threads to show, and what its user can do about it. */
function WhyNot({ view, bot, had }: WhyNotProps) {
  const t = useTranslations("Bots.page")
  switch (view.kind) {
    case "ended":
      return (
        <CenteredNote text={t("ended", { bot: view.name ?? bot })} detail={newBotLossLine(had, t)}>
          <SivoButton onClick={view.startAgain}>{t("start_again")}</SivoButton>
        </CenteredNote>
      )
    case "stopped":
    case "start_failed":
      return (
        <CenteredNote text={t(view.kind, { bot })}>
          <SivoButton isLoading={view.isStarting} onClick={view.start}>
            {t("start_again")}
          </SivoButton>
        </CenteredNote>
      )
    case "unavailable":
      return (
        <CenteredNote text={t("unavailable", { bot })}>
          <SivoButton variant="secondary" isLoading={view.isRetrying} onClick={view.retry}>
            {t("retry")}
          </SivoButton>
        </CenteredNote>
      )
    case "refused":
      return <CenteredNote text={t("refused", { refusal: view.refusal })} />
  }
}

/** What the bot had when this page saw it last. */
function useBelongings(now: BotBelongings | null): BotBelongings | null {
  const [known, setKnown] = useState(now)
  if (now === null || JSON.stringify(now) === JSON.stringify(known)) return known
  setKnown(now)
  return now
}
