import { useNavigate, useSearch } from "@tanstack/react-router"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChonkNames } from "../../../bots/faces/index.ts"
import { useSharedBotState, type BotConnection } from "../../../bots/procedures/index.ts"
import { BOT_THREAD_PARAM } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { CenteredNote } from "./CenteredNote.tsx"
import { RemoteThread } from "./RemoteThread.tsx"

/** A bot as it stands: its threads once it runs, and else why there are none. */
export function BotPageContent({ botId }: { readonly botId: string }) {
  const t = useTranslations("Bots.page")
  const view = useSharedBotState({ start: true })
  const listedName = useChonkNames().get(botId)
  const name = view.kind === "ready" ? view.state.botName : (listedName ?? null)
  const title = name !== null && (
    <PageHeader>
      <h1 dir="auto" className="truncate text-ui-sm font-medium">
        {name}
      </h1>
    </PageHeader>
  )
  const shownName = name ?? t("this_bot")
  switch (view.kind) {
    case "ready":
      return (
        <>
          {title}
          <ConnectionLine connection={view.connection} botName={shownName} />
          <ShownThread botId={botId} state={view.state} />
        </>
      )
    case "ended":
      return (
        <>
          {title}
          <CenteredNote text={t("ended", { bot: view.name ?? shownName })} detail={t("loss")}>
            <SivoButton onClick={view.startAgain}>{t("start_again")}</SivoButton>
          </CenteredNote>
        </>
      )
    case "unavailable":
      return (
        <>
          {title}
          <CenteredNote text={t("unavailable", { bot: shownName })}>
            <SivoButton variant="secondary" isLoading={view.isRetrying} onClick={view.retry}>
              {t("retry")}
            </SivoButton>
          </CenteredNote>
        </>
      )
    case "refused":
      return <CenteredNote text={t("refused", { refusal: view.refusal })} />
    case "start_failed":
      return (
        <>
          {title}
          <CenteredNote text={t("start_failed", { bot: shownName })} />
        </>
      )
    default:
      return (
        <>
          {title}
          <div className="flex flex-1 items-center justify-center">
            <SivoLoader aria-label={t("starting", { bot: shownName })} />
          </div>
        </>
      )
  }
}

/** The one that the address names, else the bot's own. */
function ShownThread({ botId, state }: { readonly botId: string; readonly state: BotStateView }) {
  const search: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  const navigate = useNavigate()
  const reference = search[BOT_THREAD_PARAM]
  const thread = findThread(state, reference) ?? state.orchestrator
  const open = (threadId: string): void =>
    void navigate({ to: ".", search: { [BOT_THREAD_PARAM]: threadId } })
  return <RemoteThread key={thread.id} botId={botId} state={state} thread={thread} onOpen={open} />
}

const findThread = (
  { orchestrator, threads }: BotStateView,
  reference: unknown
): BotThread | undefined =>
  [orchestrator, ...threads].find(({ id, handle }) => reference === id || reference === handle)

function ConnectionLine({
  connection,
  botName
}: {
  readonly connection: BotConnection
  readonly botName: string
}) {
  const t = useTranslations("Bots.page")
  if (connection.kind === "live") return null
  return (
    <p role="status" className="flex items-center justify-center gap-2 py-1 text-ui-sm text-muted">
      {connection.kind === "lost"
        ? t("lost", { bot: botName, reason: connection.reason })
        : t("reconnecting")}
      {connection.kind === "lost" && (
        <SivoButton
          variant="ghost"
          size="sm"
          isLoading={connection.isRetrying}
          onClick={connection.retry}
        >
          {t("retry")}
        </SivoButton>
      )}
    </p>
  )
}
