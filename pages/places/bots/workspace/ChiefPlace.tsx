import { useMemo, useState, type HTMLAttributes, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { SivoButton, SivoLoader, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChiefName } from "../../../bots/faces/index.ts"
import {
  BotIdContext,
  DadiVudProvider,
  DadiVudStateBoundary,
  useSharedBotState
} from "../../../bots/procedures/index.ts"
import { createAppCallResults, createOpenApps, ThreadWriting } from "../../../bots/thread/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { botPageHref, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { BotPageHostContext, type BotPageHost } from "../page/BotPageHost.ts"
import { isComing, WhyNot } from "../page/WhyNot.tsx"
import type { BotPanelTarget } from "../panels/panelTargets.ts"
import { PlaceComposer } from "./PlaceComposer.tsx"

interface PlacePageProps {
  readonly place: "documents" | "routines" | "computer"
  /** Of all that stands over the composer. */
  readonly dropProps?: HTMLAttributes<HTMLElement>
  readonly children: ReactNode
}

/** A page of what the chief has. Whatever is opened there stands beside its thread. */
export const ChiefPlace = (props: PlacePageProps) => (
  <WithChief>
    <PlacePage {...props} />
  </WithChief>
)

/** Whatever stands in it is the chief's. */
export function WithChief({ children }: { readonly children: ReactNode }) {
  const { session: account } = useAuthenticatedSession()
  return (
    <DadiVudProvider>
      <BotIdContext value={OSKA_BOT_ID}>
        <DadiVudStateBoundary account={account}>{children}</DadiVudStateBoundary>
      </BotIdContext>
    </DadiVudProvider>
  )
}

export function PlacePage({ place, dropProps, children }: PlacePageProps) {
  const t = useTranslations("Bots.workspace")
  const { push } = useAppNavigationActions()
  const view = useSharedBotState({ start: true })
  const state = view.kind === "ready" ? view.state : null
  const listedName = useChiefName()
  const bot = state?.botName ?? listedName
  const [apps] = useState(createOpenApps)
  const [results] = useState(createAppCallResults)
  const [ownWriting] = useState(() => new ThreadWriting())
  const go = (threadId: string | null, documentPath: string | null): void =>
    push(botPageHref({ threadId, documentPath }))
  const openPanel = useSivoStableCallback((target: BotPanelTarget): boolean => {
    if (target.kind === "document") go(null, target.path)
    else if (target.kind === "thread") go(target.threadId, null)
    else go(null, null)
    return true
  })
  // Only below a chief that is there can somebody write.
  const intro =
    place === "routines" && !state ? "routines.intro_alone" : (`${place}.intro` as const)
  const host = useMemo(
    (): BotPageHost => ({
      botId: OSKA_BOT_ID,
      bot: view,
      apps,
      results,
      shownThreadId: null,
      openThread: (threadId) => void openPanel({ kind: "thread", threadId }),
      openApp: () => {},
      openPanel,
      renderLocalSession: null,
      ownWriting
    }),
    [view, apps, results, openPanel, ownWriting]
  )
  return (
    <BotPageHostContext value={host}>
      <div {...dropProps} className="flex min-h-0 w-full flex-1 flex-col">
        <PageHeader>
          <h1 className="truncate text-ui-sm font-medium">{t(`${place}.title`)}</h1>
          <SivoButton variant="ghost" size="sm" className="ms-auto" onClick={() => go(null, null)}>
            {t("ask", { bot })}
          </SivoButton>
        </PageHeader>
        {/* On the edge of the text in the composer. */}
        <p className="mx-auto w-full max-w-[calc(var(--measure)+2*var(--hang)+32px)] px-10 pt-4 text-ui-sm text-muted">
          {t(intro, { bot })}
        </p>
        {view.kind === "ready" ? (
          <div className="min-h-0 flex-1">{children}</div>
        ) : isComing(view) ? (
          <div className="m-auto">
            <SivoLoader aria-label={t("starting", { bot })} />
          </div>
        ) : (
          <WhyNot view={view} bot={bot} had={null} />
        )}
      </div>
      {view.kind === "ready" && <PlaceComposer onSent={() => go(null, null)} />}
    </BotPageHostContext>
  )
}
