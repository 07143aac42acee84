/*
 * Fills a new panel tab with what can be opened for a bot: the bot itself, its fixed places, what
 * was open recently and everything it has. Schedules, triggers, sub-agents and documents become
 * one list of panel items, and both the recent rows and the full list are made from it. Selecting
 * a row only hands a target to onOpen; opening it is up to the caller.
 */
import { useMemo } from "react"
import {
  IconBot,
  IconCalendarClock,
  IconFolder,
  IconMsg,
  IconNotebook,
  SivoDocumentIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts, useDocuments } from "../../../bots/documents/index.ts"
import { subAgentRowOf, useNow } from "../../../bots/faces/index.ts"
import {
  PanelNewTabContent,
  type NewTabItemRow,
  type NewTabOffer
} from "../../../panels/dock/index.ts"
import { formatAge, routineWhen, toRoutines, useDatesCopy } from "../../../parts/schedules/index.ts"
import { FreshnessDot } from "../documents/marks.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { toBotPanelTarget, toPanelItems, toRecentEntries, type PanelItem } from "./panelItems.ts"
import { PANEL_PLACES, type BotPanelTarget, type PanelPlace } from "./panelTargets.ts"
import { useRecentPanelItems } from "./recentItems.ts"
import { routineWhenWords } from "./routineWhenWords.ts"
import { TabOnceReady } from "./TabOnceReady.tsx"

interface BotNewTabProps {
  readonly onOpen: (target: BotPanelTarget) => void
  readonly onDismiss: () => void
}

/** Finds everything that a bot has. */
export const BotNewTab = (props: BotNewTabProps) => (
  <TabOnceReady shape="search">
    <ReadyNewTab {...props} />
  </TabOnceReady>
)

function ReadyNewTab({ onOpen, onDismiss }: BotNewTabProps) {
  const t = useTranslations("Bots.panels")
  const { botId, state } = useBotPageHost()
  const now = useNow()
  const dates = useDatesCopy()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  // Null until the documents are there. The other rows don't wait for them, and the memo below
  // runs again once they arrive.
  const rows = documents.kind === "ready" ? documents.rows : null
  const recent = useRecentPanelItems(botId)
  // Depends on the current time as well, so the ages and the next runs in the rows move on with
  // the clock.
  const offers = useMemo((): readonly NewTabOffer[] => {
    // Needed twice: for the items, and again on selection, when an item is turned back into its
    // routine.
    const routines = toRoutines(state.schedules, state.triggers)
    const given = { documents: rows, subAgents: subAgentRowOf(state, now), routines }
    const items = toPanelItems(given, {
      thread: t("thread"),
      routine: t("routine"),
      schedule: t("schedule"),
      trigger: t("trigger"),
      forYou: t("for_you"),
      age: (time) => formatAge(time, now, dates),
      // Without a time to tell, the null goes through as it is, and no words are made.
      whenWords(routine) {
        const when = routineWhen(routine, now, dates)
        return when && routineWhenWords(when, t)
      }
    })
    // The key joins kind and id, so a thread and a document with the same id stay two rows. A
    // document's id is its path, from which the full file name is taken.
    const toRow = (item: PanelItem): NewTabItemRow => ({
      type: "item",
      key: `${item.kind}:${item.id}`,
      icon: iconOf(item),
      title: item.title,
      fullTitle: item.kind === "document" ? toFileNameParts(item.id).fileName : undefined,
      subtitle: item.subtitle,
      detail: item.detail,
      // The target is worked out on selection, not in advance. An item that leads to none does
      // nothing, and onOpen isn't called.
      onSelect() {
        const target = toBotPanelTarget(item, routines)
        if (target) onOpen(target)
      }
    })
    const places = PANEL_PLACES.map((place): NewTabItemRow => ({
      type: "item",
      key: place,
      icon: placeIcons[place],
      title: t(`places.${place}`),
      onSelect: () => onOpen({ kind: "place", place })
    }))
    const agent: NewTabItemRow = {
      type: "item",
      key: "agent",
      icon: <IconBot size={16} />,
      title: state.botName,
      onSelect: () => onOpen({ kind: "agent", name: state.botName })
    }
    // An item can be in the recent rows and in the full list at once. The prefix keeps their keys
    // apart, as in "recent/thread:7" and "thread:7". The assignment changes only the row that
    // toRow has just made.
    return [
      { id: "open", label: t("open"), rows: [agent, ...places] },
      {
        id: "recent",
        label: t("recent"),
        rows: toRecentEntries(recent, items).map((item) =>
          Object.assign(toRow(item), { key: `recent/${item.kind}:${item.id}` })
        ),
        isListedOnly: true
      },
      { id: "everything", label: t("everything"), rows: items.map(toRow), isFoundOnly: true }
    ]
  }, [state, rows, recent, now, dates, t, onOpen])
  return (
    <PanelNewTabContent
      collections={[]}
      offers={offers}
      focus={null}
      onOpenAddress={null}
      onClose={onDismiss}
    />
  )
}

/**
 * The record is typed by PanelPlace, so a new place doesn't compile until it has an icon here.
 */
export const placeIcons: Readonly<Record<PanelPlace, React.ReactNode>> = {
  documents: <IconFolder size={16} />,
  routines: <IconCalendarClock size={16} />,
  instructions: <IconNotebook size={16} />
}

/**
 * Whatever is neither a document nor a thread gets the calendar, so a new kind of item would land
 * there without notice.
 */
const iconOf = ({ kind, id, isNew }: PanelItem) =>
  kind === "document" ? (
    <span className="relative grid place-items-center">
      <SivoDocumentIcon name={id} />
      <FreshnessDot freshness={isNew ? "new" : "seen"} />
    </span>
  ) : kind === "thread" ? (
    <IconMsg size={16} />
  ) : (
    <IconCalendarClock size={16} />
  )
