import { IconGlobe, IconMsg, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { ConnectorIcon } from "../../../parts/connectors/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { MessageLink } from "../../../talk/message-parts/index.ts"
import { sourceHoverTitle, type SourceRow } from "./sources.ts"

export const itemStyle =
  "flex h-8 min-w-0 flex-1 items-center gap-2 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover"

interface SourceItemProps {
  readonly source: SourceRow
  readonly onOpenThread: (threadId: string) => void
}

/** Something that a bot has read: it leads there, and to the thread that did. */
export function SourceItem({ source, onOpenThread }: SourceItemProps) {
  const t = useTranslations("Bots.profile")
  const dates = useDatesCopy()
  const now = useNow()
  const { kind, title, domain, href, threadId, threadName, seenAt, connectorIconUrl } = source
  const age = formatAge(seenAt, now, dates)
  const seenIn = threadName === null ? null : t("seen_in", { thread: threadName })
  const hoverTitle = sourceHoverTitle(source, seenIn === null ? age : `${seenIn} · ${age}`)
  const words = (
    <>
      {kind === "web" ? (
        <IconGlobe aria-hidden size={16} className="mx-0.5 shrink-0 text-muted" />
      ) : (
        <ConnectorIcon
          connector={connectorIconUrl === null ? {} : { icon_url: connectorIconUrl }}
        />
      )}
      <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
      {domain !== null && (
        <span className="max-w-1/3 truncate text-ui-xs text-subtle">{domain}</span>
      )}
      <span className="shrink-0 text-ui-xs text-subtle">{age}</span>
    </>
  )
  const openThread = threadId === null ? null : () => onOpenThread(threadId)
  return (
    <div className="flex items-center">
      {href !== null ? (
        <MessageLink href={href} title={hoverTitle} className={itemStyle}>
          {words}
        </MessageLink>
      ) : openThread ? (
        <button type="button" title={hoverTitle} onClick={openThread} className={itemStyle}>
          {words}
        </button>
      ) : (
        <div title={hoverTitle} className={itemStyle}>
          {words}
        </div>
      )}
      {openThread && href !== null && (
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={IconMsg}
          aria-label={seenIn!}
          title={seenIn!}
          onClick={openThread}
        />
      )}
    </div>
  )
}
