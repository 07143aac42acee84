/*
 * Shows a drafted bot inside its chief's thread, and polls its state until the draft is settled or
 * refused. Each read, together with its error code and whether the bot is listed, is reduced to
 * one `DraftCardState`, and `DraftState` picks what to render from that alone. While something is
 * asked or approved, the card holds the ask itself; once the bot is hired, it becomes a small card
 * with a button that opens the bot.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { MessageColumn, MessageStatus } from "../../../talk/messages/index.ts"
import { AskInPlace } from "../../asks/index.ts"
import { KivetAvatar, useKivetAvatarLook, useKivetAvatarSeed, useNow } from "../../faces/index.ts"
import { errorCodeOf, openBot, useDadiVudTRPC, useListing } from "../../procedures/index.ts"
import type { HiredChonk } from "../items/ThreadItem.ts"
import { useThreadHost } from "../view/ThreadHost.ts"
import {
  draftCardStateOf,
  draftPollMs,
  draftReadingOf,
  type DraftCardState
} from "./draftCardState.ts"
import { useStartsSoon } from "./useStartsSoon.ts"

/** A bot that the chief drafts, from its first question to its first day. */
export function DraftCard({ chonk }: { readonly chonk: HiredChonk }) {
  const { botId } = chonk
  const { threads } = useDadiVudTRPC()
  // With `retry` off, a failed read shows its error code at once instead of after several
  // attempts. The interval below still asks again for codes that don't settle or refuse the draft.
  const { data, error } = useQuery({
    ...threads.state.queryOptions({ botId }),
    retry: false,
    // The interval is worked out from the query's own state, so it stops by itself. `isListed`
    // isn't needed here: it only decides between "hired" and "gone" for an ended bot, and both end
    // the polling.
    refetchInterval: ({ state }) =>
      draftPollMs(draftReadingOf(state.data), state.error ? errorCodeOf(state.error) : null)
  })
  const isListed = useListing(botId)
  const errorCode = error ? errorCodeOf(error) : null
  const state = draftCardStateOf(draftReadingOf(data), errorCode, isListed)
  return (
    <MessageColumn isQuestion={false} hasBar={false} data-testid="oska-bot-hire">
      <DraftState chonk={chonk} state={state} />
    </MessageColumn>
  )
}

interface DraftStateProps {
  readonly chonk: HiredChonk
  readonly state: DraftCardState
}

function DraftState({ chonk, state }: DraftStateProps) {
  const t = useTranslations("Bots.thread.draft")
  // Two bots are named here: `botName` is that of the thread this card stands in, the chief, while
  // `name` belongs to the drafted one.
  const { botName } = useThreadHost()
  const now = useNow()
  const { botId, name } = chonk
  switch (state.kind) {
    case "drafting":
      return <MessageStatus>{t(`drafting.${state.wait}`, { name })}</MessageStatus>
    case "questions":
    case "setup":
    // An approved hire keeps its ask on screen until the bot's status says that it is active or
    // archived.
    case "answered":
      return (
        <div className="-mx-hang">
          <AskInPlace
            botId={botId}
            botName={name}
            item={state.kind === "questions" ? state.question : state.hire}
            now={now}
            computerCount={1}
          />
        </div>
      )
    case "settled":
      // Outcomes other than "hired" serve directly as translation keys, so a new outcome needs a
      // text of the same name.
      return state.outcome === "hired" ? (
        <HiredChonkCard chonk={chonk} />
      ) : (
        <p className="text-ui-sm text-muted">{t(state.outcome, { name, chief: botName })}</p>
      )
    case "refused":
      return <p className="text-ui-sm text-muted">{t("refused", { name })}</p>
  }
}

/** A bot that isn't listed after that was archived. */
const STARTS_WITHIN_MS = 30_000

function HiredChonkCard({ chonk }: Pick<DraftStateProps, "chonk">) {
  const t = useTranslations("Bots.thread.draft")
  const navigation = useAppNavigationActions()
  const { botId, name, role } = chonk
  const seed = useKivetAvatarSeed(botId)
  const look = useKivetAvatarLook(botId)
  const isListed = useListing(botId)
  const [askedAt, setAskedAt] = useState<number | null>(null)
  // While the bot isn't listed, the hook's effect sets `askedAt` and has the list fetched again.
  // For a bot that is listed from the start, `askedAt` stays null.
  useStartsSoon(!isListed, setAskedAt)
  const now = useNow()
  // With `askedAt` at 100,000, the bot counts as starting up to 129,999; at 130,000 the difference
  // is 30,000 and the role takes over. Being listed ends it at once, whatever the time.
  const startsSoon = !isListed && askedAt !== null && now - askedAt < STARTS_WITHIN_MS
  // A null role leaves the second line out altogether.
  const line = startsSoon ? t("starts_soon") : role
  return (
    <div className="-mx-hang flex items-center gap-3 rounded-card-md border border-default px-hang py-3 text-ui-sm">
      <KivetAvatar
        botId={botId}
        name=""
        size="inbox-card"
        seed={seed}
        look={look}
        state="idle"
        isStill
      />
      <span className="flex min-w-0 flex-1 flex-col">
        <span dir="auto" className="truncate font-medium">
          {name}
        </span>
        {line !== null && (
          <span dir="auto" className="truncate text-ui-xs text-subtle">
            {line}
          </span>
        )}
      </span>
      <SivoButton variant="secondary" size="sm" onClick={() => openBot(navigation, botId)}>
        {t("open")}
      </SivoButton>
    </div>
  )
}
