/*
 * Joins the notices and questions of all projects into one source for the inbox shell. Both lists
 * and the noted writes are merged into a map by key, and the entries are made from that map. The
 * shell later hands an entry back to be drawn or opened, and its key leads to the notice or
 * question again. Answers go out through answerProjectAsk, and what it notes flows back through
 * the page store into the map.
 */
import { useMemo, type ReactNode } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { InboxShellEntry, InboxSource } from "../../../parts/inbox/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import { useIsOverdue } from "../../../service/query/index.ts"
import {
  BotProjectsProvider,
  projectHref,
  useAllProjectsInbox,
  useLiveScreen,
  useMarkNoticeSeen,
  useNotices,
  useProjectNavigate,
  useProjects,
  useProjectsClient,
  type LoadError,
  type ProjectInboxItem,
  type ProjectNotice
} from "../../projects/index.ts"
import type { AskAnswer } from "../cards/AskCardProps.ts"
import { toInboxText } from "../words/splitTexts.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { ProjectAskCard } from "./ProjectAskCard.tsx"
import { ProjectAskRecord } from "./ProjectAskRecord.tsx"
import { askerNameOf, projectLabelOf, projectOutcome } from "./projectAskWords.ts"
import { ProjectFace } from "./ProjectFace.tsx"
import { ProjectNoticeCard } from "./ProjectNoticeCard.tsx"
import { answerProjectAsk, projectWrites } from "./projectWrites.ts"

export const PROJECTS_SOURCE_ID = "projects"

type ProjectInboxEntry =
  | { readonly kind: "notice"; readonly notice: ProjectNotice }
  | { readonly kind: "ask"; readonly item: ProjectInboxItem }

/**
 * Kept outside the hook so that each render passes the same object.
 */
const inboxScreen = { kind: "inbox" } as const

export interface WithProjectSourceProps {
  readonly children: (sources: readonly InboxSource[]) => ReactNode
}

/** Gives what projects ask and tell to the inbox that it stands around. */
export const WithProjectSource = ({ children }: WithProjectSourceProps) => (
  <BotProjectsProvider>
    <ProjectSource>{children}</ProjectSource>
  </BotProjectsProvider>
)

/**
 * A component of its own, so that the hook runs below the provider that WithProjectSource puts
 * around it.
 */
const ProjectSource = ({ children }: WithProjectSourceProps) => children([useProjectInboxSource()])

/** What projects ask and tell, as a source of an inbox. */
export function useProjectInboxSource(): InboxSource {
  const t = useTranslations("Bots.project_asks")
  const asks = useAskTexts()
  const client = useProjectsClient()
  const navigate = useProjectNavigate()
  const markSeen = useMarkNoticeSeen()
  // A write that is noted changes this value, which rebuilds the map and so shows an answer before
  // the service has confirmed it.
  const writes = usePageStore(projectWrites)
  const { projects } = useProjects()
  const told = useNotices()
  const asked = useAllProjectsInbox()
  const { notices } = told
  const { items } = asked
  useLiveScreen(inboxScreen)

  // The words "notice" and "ask" in the keys keep a notice and a question with the same id apart.
  const known = useMemo(() => {
    const listed = new Map<string, ProjectInboxEntry>()
    for (const notice of notices)
      listed.set(`notice ${notice.noticeId}`, { kind: "notice", notice })
    for (const item of items) {
      // What was written stands in only while the list still says waiting. Once the list has an
      // answer, that one wins, even if it is a colleague's.
      const written = item.status === "waiting" ? writes.get(item.id)?.item : null
      listed.set(`ask ${item.id}`, { kind: "ask", item: written ?? item })
    }
    return listed
  }, [items, notices, writes])
  const labelOf = (projectId: string) => projectLabelOf(projectId, projects, notices)
  const outcomeOf = (item: ProjectInboxItem) =>
    projectOutcome(item, client.viewer().id, projects, t, asks)

  const toEntry = (key: string, entry: ProjectInboxEntry): InboxShellEntry => {
    const { projectId } = entry.kind === "notice" ? entry.notice : entry.item
    const { name } = labelOf(projectId)
    // A project that is not in the user's list, such as one they have left, gets no label for
    // opening it.
    const shared = {
      key: `${PROJECTS_SOURCE_ID} ${key}`,
      sourceId: PROJECTS_SOURCE_ID,
      ownerKey: `project:${projectId}`,
      ownerName: name,
      where: null,
      ...(projects.some(({ id }) => id === projectId) && { openLabel: t("open_project") })
    }
    if (entry.kind === "notice") {
      const { by, at, seen, projectName } = entry.notice
      const title = t("added", { by, project: projectName })
      const createdAt = Date.parse(at)
      // A notice that was seen is placed by the time it was made, as it is the one time read from
      // it here.
      return {
        ...shared,
        title,
        line: [t("added_line")],
        searchText: `${title} ${by}`,
        createdAt,
        placing: seen ? { kind: "settled", at: createdAt } : { kind: "notice" }
      }
    }
    const { item } = entry
    const write = writes.get(item.id)
    const outcome = outcomeOf(item)
    // A write that holds no item has nothing to show as answered. One that is still sending
    // without an item counts as well, and is worded as slow.
    const isRefused = write && !write.item && write.state !== "sent" && write.state !== "snoozed"
    // Once somebody has answered, the outcome matters more than the failed attempt, so the trouble
    // is dropped.
    const trouble =
      isRefused && item.status === "waiting"
        ? asks(`write.${write.state === "sending" ? "slow" : write.state}`)
        : null
    // The place follows the answer and not the status of the write, so an answer that is still
    // being sent already moves its question to the settled ones. Trouble takes the whole line, in
    // place of the project's name.
    return {
      ...shared,
      title: toInboxText(item.question).headline,
      line:
        trouble === null
          ? [name, ...(item.answer ? [" · ", ...outcome] : [])]
          : [{ strong: trouble }],
      searchText: [item.question, item.detail, name].filter(Boolean).join("\n"),
      createdAt: Date.parse(item.createdAt),
      placing: item.answer
        ? { kind: "settled", at: Date.parse(item.answer.at) }
        : { kind: "waiting" }
    }
  }
  const entries = Array.from(known, ([key, entry]) => toEntry(key, entry))
  // Cuts the source id and one space: from "projects ask buoys" nine characters go, and "ask
  // buoys" is the key in the map. Gives undefined when the entry has gone from the lists since.
  const find = ({ key }: InboxShellEntry): ProjectInboxEntry | undefined =>
    known.get(key.slice(PROJECTS_SOURCE_ID.length + 1))

  const answer = async (item: ProjectInboxItem, given: AskAnswer): Promise<boolean> => {
    // One id for each question, so that a later success can take away the toast of an earlier
    // failure.
    const toastId = `project ask ${item.id}`
    const state = await answerProjectAsk(client, item, given)
    if (state === "sent") {
      toast.dismiss(toastId)
      return true
    }
    // By then the next card has the user's attention, or another page.
    if (state !== "too_long" && state !== "sending") {
      toast.error(asks(`write.${state}`), { id: toastId })
    }
    // Also for an answer that is too long or still sending, though those raise no toast.
    return false
  }

  return {
    id: PROJECTS_SOURCE_ID,
    state: useSourceState([told, asked], entries),
    entries,
    // The owner key is "project:" and the id, so the id is what follows the prefix.
    renderFace: ({ ownerKey }, look) => (
      <ProjectFace emoji={labelOf(ownerKey.slice("project:".length)).emoji} {...look} />
    ),
    renderCard(shown, onActed) {
      const entry = find(shown)
      if (!entry) return null
      if (entry.kind === "notice") {
        const { notice } = entry
        return (
          <ProjectNoticeCard
            key={shown.key}
            notice={notice}
            project={projects.find(({ id }) => id === notice.projectId)}
            onDismiss={() => {
              // The shell hears of it before the notice is marked, since marking it changes where
              // its entry is placed.
              onActed("dismissed")
              markSeen(notice.noticeId)
            }}
          />
        )
      }
      const { item } = entry
      return (
        <ProjectAskCard
          key={shown.key}
          ask={item}
          projectName={shown.ownerName}
          askerName={askerNameOf(item, projects, t)}
          write={writes.get(item.id) ?? null}
          onAnswer={(given) => {
            // Told at once, without waiting for the service. The promise returned next tells the
            // card whether the answer was sent.
            onActed("answered")
            return answer(item, given)
          }}
        />
      )
    },
    // A notice is drawn without onDismiss here, and a question as a record with its outcome
    // instead of a card that takes answers.
    renderRecord(shown) {
      const entry = find(shown)
      if (!entry) return null
      if (entry.kind === "notice") {
        const { notice } = entry
        return (
          <ProjectNoticeCard
            key={shown.key}
            notice={notice}
            project={projects.find(({ id }) => id === notice.projectId)}
          />
        )
      }
      return (
        <ProjectAskRecord
          key={shown.key}
          ask={entry.item}
          outcome={outcomeOf(entry.item)}
          write={writes.get(entry.item.id) ?? null}
        />
      )
    },
    open(shown) {
      const entry = find(shown)
      if (!entry) return
      // Opening the project counts as having read its notice, and one that was seen is not marked
      // again.
      if (entry.kind === "notice" && !entry.notice.seen) markSeen(entry.notice.noticeId)
      const { projectId } = entry.kind === "notice" ? entry.notice : entry.item
      navigate(projectHref(projectId))
    }
  }
}

interface ReadList {
  readonly isLoading: boolean
  readonly loadError: LoadError | null
}

/** What could be read is shown, and what is missing is named. */
function useSourceState(
  lists: readonly ReadList[],
  entries: readonly InboxShellEntry[]
): InboxSource["state"] {
  const t = useTranslations("Bots.project_asks")
  const isLoading = lists.some((list) => list.isLoading)
  const isSlow = useIsOverdue(isLoading)
  // A list without an error adds nothing, so this holds just the errors there are.
  const errors = lists.flatMap(({ loadError }) => loadError ?? [])
  const toProblem = (text: string) => ({
    text,
    isRetrying: errors.some(({ isRetrying }) => isRetrying),
    retry: () => errors.forEach(({ retry }) => retry())
  })
  // The source fails only when neither list could be read. With one of the two refused it goes on
  // to be ready, even while the other still loads.
  if (errors.length === lists.length) return { kind: "failed", ...toProblem(t("list_failed")) }
  if (isLoading && errors.length === 0) {
    // No list has failed at this point, so the errors cannot say that something is under way, and
    // isRetrying is set by hand.
    return isSlow
      ? { kind: "failed", ...toProblem(t("list_slow")), isRetrying: true }
      : { kind: "loading" }
  }
  // Several entries of one project make one owner. With two entries under "project:regatta" the
  // map keeps a single pair, with the name from the later entry.
  const owners = new Map(entries.map(({ ownerKey, ownerName }) => [ownerKey, ownerName]))
  return {
    kind: "ready",
    owners: Array.from(owners, ([key, name]) => ({ key, name })),
    more: null,
    missing: errors.length > 0 ? toProblem(t("list_failed")) : null
  }
}
