import { useState } from "react"
import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames } from "../../../bots/faces/index.ts"
import { useSharedBotState, type BotView } from "../../../bots/procedures/index.ts"
import type { BotPageHost } from "./BotPageHost.ts"
import { BotPanels } from "./BotPanels.tsx"
import { CenteredNote } from "./CenteredNote.tsx"
import { ConnectionLine } from "./ConnectionLine.tsx"
import { belongingsOf, newBotLossLine, type BotBelongings } from "./newBotLossLine.ts"
import { NotReadyFrame } from "./NotReadyFrame.tsx"
import { RemoteThread } from "./RemoteThread.tsx"
import { useListLiveChonk } from "./useListLiveChonk.ts"
import { WaitingPanels } from "./WaitingPanels.tsx"

type BotPageContentProps = Pick<BotPageHost, "botId" | "renderLocalSession">

/** A bot as it stands: its threads once it runs, and else why there are none. */
export function BotPageContent({ botId, renderLocalSession }: BotPageContentProps) {
  const t = useTranslations("Bots.page")
  const view = useSharedBotState({ start: true })
  const state = view.kind === "ready" ? view.state : null
  useListLiveChonk(botId, state)
  const had = useBelongings(state && belongingsOf(state))
  const listedName = useChonkNames().get(botId)
  const name = state ? state.botName : (listedName ?? null)
  const bot = name ?? t("this_bot")
  if (view.kind === "ready") {
    return (
      <>
        <ConnectionLine connection={view.connection} botName={bot} />
        <div className="min-h-0 flex-1">
          <BotPanels botId={botId} state={view.state} renderLocalSession={renderLocalSession}>
            <RemoteThread thread={view.state.orchestrator} />
          </BotPanels>
        </div>
      </>
    )
  }
  return (
    <NotReadyFrame title={view.kind === "refused" ? null : name}>
      <WhyNot botId={botId} view={view} bot={bot} had={had} />
    </NotReadyFrame>
  )
}

interface WhyNotProps {
  readonly botId: string
  readonly view: Exclude<BotView, { readonly kind: "ready" }>
  readonly bot: string
  readonly had: BotBelongings | null
}

/** Why a bot has no threads to show, and what its user can do about it. */
function WhyNot({ botId, view, bot, had }: WhyNotProps) {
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
    default:
      return (
        <div className="min-h-0 flex-1">
          <WaitingPanels botId={botId}>
            <div className="flex size-full items-center justify-center">
              <SivoLoader aria-label={t("starting", { bot })} />
            </div>
          </WaitingPanels>
        </div>
      )
  }
}

/** What the bot had when this page saw it last. */
function useBelongings(now: BotBelongings | null): BotBelongings | null {
  const [known, setKnown] = useState(now)
  if (now === null || JSON.stringify(now) === JSON.stringify(known)) return known
  setKnown(now)
  return now
}
