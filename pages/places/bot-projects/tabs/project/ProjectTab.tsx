/*
 * Puts together the overview tab of a project: its lead and goal, its people, the latest threads,
 * the newest files and the linked channels. The tab loads the project itself and hands it to the
 * sections that need it, while threads and files take the project id from the room host and load
 * their own data. That way a failure to load files stays within its section, whereas a failure to
 * load the project replaces the whole tab. Rows open their targets through the shared panel
 * opener.
 */
import { useState } from "react"
import {
  IconArrowUpRight,
  IconHashtag,
  IconMsg,
  LoadFailure,
  SivoButton,
  SivoDocumentIcon
} from "../../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../../bots/documents/index.ts"
import {
  useDrive,
  useProject,
  useProjectInbox,
  useRoom,
  type Project
} from "../../../../bots/projects/index.ts"
import { PanelTabFrame } from "../../../../panels/dock/index.ts"
import { formatAge, useDatesCopy } from "../../../../parts/schedules/index.ts"
import { MessageLink } from "../../../../talk/message-parts/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { ActorFace } from "../../people/ActorFace.tsx"
import { capsuleLine } from "../../people/capsuleLine.ts"
import { LeadTag } from "../../people/LeadTag.tsx"
import { postTitle } from "../../room/postTitle.ts"
import { RoomLoadFailed } from "../../room/RoomLoadFailed.tsx"
import { TabRow, TabSection } from "../TabSection.tsx"
import { SkeletonRows } from "../TabSkeletons.tsx"
import { useOpenProjectPanel, useShownThreadId } from "../useOpenProjectPanel.ts"
import { LinkSlack } from "./LinkSlack.tsx"
import { PeopleSection } from "./PeopleSection.tsx"

/** What a project is about, who works on it and what there is. */
export function ProjectTab() {
  const t = useTranslations("Bots.room")
  const { projectId } = useRoomHost()
  const { project, loadError } = useProject(projectId)
  // Checked before the project, so an error takes the place of the sections even if a project is
  // there as well. With neither, the skeleton rows show.
  if (loadError) return <RoomLoadFailed title={t("project_failed")} loadError={loadError} />
  return (
    <PanelTabFrame>
      <div className="mx-auto grid max-w-measure gap-5 p-4">
        {project ? (
          <>
            <LeadSection project={project} />
            <PeopleSection project={project} />
            <ThreadsSection />
            <FilesSection />
            <LinksSection project={project} />
          </>
        ) : (
          <SkeletonRows />
        )}
      </div>
    </PanelTabFrame>
  )
}

function LeadSection({ project }: { readonly project: Project }) {
  const t = useTranslations("Bots.room.lead")
  const { resolve } = useRoomHost()
  const { items } = useProjectInbox(project.id)
  const lead = resolve({ kind: "lead" })
  // Only items still waiting are counted; the inbox can hold items with another status.
  const waiting = items.filter(({ status }) => status === "waiting").length
  // The waiting text is a function because its wording depends on the count that capsuleLine gives
  // it. The other three are fixed.
  const words = {
    waiting: (count: number) => t("waiting", { count }),
    asleep: t("asleep"),
    working: t("working"),
    quiet: t("quiet")
  }
  return (
    <div className="grid gap-3 px-2 text-ui-sm">
      <div className="flex min-w-0 items-center gap-2">
        <ActorFace actor={lead} />
        <bdi className="truncate font-medium">{lead.name}</bdi>
        <LeadTag name={lead.name} />
        <span className="min-w-0 truncate text-muted">
          {capsuleLine(project.lead, waiting, words)}
        </span>
      </div>
      {project.goal !== null && (
        <p dir="auto" className="wrap-anywhere whitespace-pre-line">
          {project.goal}
        </p>
      )}
    </div>
  )
}

/**
 * The limit for both the threads and the files below.
 */
const SHOWN = 6

function ThreadsSection() {
  const t = useTranslations("Bots.project_tabs")
  const dates = useDatesCopy()
  // Renewed every minute, so the ages of the threads move on even when no post arrives.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { projectId, resolve } = useRoomHost()
  const { posts } = useRoom(projectId)
  const open = useOpenProjectPanel()
  // Compared with the post's id, which is also the messageId that a row passes on when it opens
  // its thread.
  const shownId = useShownThreadId()
  // Posts without a thread drop out as empty arrays, and the others carry their parsed time so it
  // is read once for both sorting and display. Cutting comes after sorting: of eight threads, the
  // two with the oldest last reply are left out, wherever their posts stand in the room.
  const threads = posts
    .flatMap((post) => (post.thread ? [{ post, at: Date.parse(post.thread.lastReplyAt) }] : []))
    .toSorted((one, other) => other.at - one.at)
    .slice(0, SHOWN)
  // Without threads the heading goes as well, unlike the files, which say that there are none.
  if (threads.length === 0) return null
  return (
    <TabSection title={t("threads")}>
      {threads.map(({ post, at }) => (
        <TabRow
          key={post.id}
          icon={<IconMsg aria-hidden size={16} />}
          label={postTitle(post, (ref) => resolve(ref).name)}
          detail={formatAge(at, now, dates)}
          isActive={post.id === shownId}
          onOpen={() => open({ kind: "thread", messageId: post.id })}
        />
      ))}
    </TabSection>
  )
}

function FilesSection() {
  const t = useTranslations("Bots.project_tabs")
  const { projectId } = useRoomHost()
  const { files, isLoading, loadError } = useDrive(projectId)
  const open = useOpenProjectPanel()
  // A file without a time counts as 0 and goes to the end: times of 300, none and 500 come out as
  // 500, 300, none. toSorted makes a copy, so the array that the hook returned keeps its order.
  const newest = files.toSorted((one, other) => (other.updatedAt ?? 0) - (one.updatedAt ?? 0))
  // Files that are there are listed whatever the loading state; the skeleton or the failure stands
  // above them. The note that there are none waits until loading has ended without an error. The
  // button for the whole drive appears from seven files on, since six fit here.
  return (
    <TabSection
      title={t("files")}
      action={
        files.length > SHOWN && (
          <SivoButton variant="ghost" size="sm" onClick={() => open({ kind: "drive" })}>
            {t("all_files", { count: files.length })}
          </SivoButton>
        )
      }
    >
      {isLoading && !loadError && <SkeletonRows />}
      {loadError && (
        <LoadFailure
          text={t("files_failed")}
          isRetrying={loadError.isRetrying}
          onRetry={loadError.retry}
        />
      )}
      {!isLoading && !loadError && files.length === 0 && (
        <p className="px-2 text-ui-sm text-muted">{t("no_files")}</p>
      )}
      {newest.slice(0, SHOWN).map(({ path }) => {
        // The row shows name and folder apart; the full path stays in its title and is what
        // opening uses.
        const { fileName, folder } = toFileNameParts(path)
        return (
          <TabRow
            key={path}
            icon={<SivoDocumentIcon name={fileName} />}
            label={fileName}
            detail={folder}
            title={path}
            onOpen={() => open({ kind: "doc", path })}
          />
        )
      })}
    </TabSection>
  )
}

function LinksSection({ project }: { readonly project: Project }) {
  const t = useTranslations("Bots.project_tabs")
  // The form exists only while this is true, so closing it discards a typed address.
  const [isLinking, setIsLinking] = useState(false)
  // One leading # is cut from a channel's name, as the icon already shows it: "#general" reads
  // "general".
  return (
    <TabSection
      title={t("links")}
      action={
        <SivoButton
          variant="ghost"
          size="sm"
          aria-expanded={isLinking}
          onClick={() => setIsLinking(!isLinking)}
        >
          {t("link_channel")}
        </SivoButton>
      }
    >
      {isLinking && <LinkSlack projectId={project.id} onDone={() => setIsLinking(false)} />}
      {project.links.map(({ id, name, url }) => (
        <MessageLink
          key={id}
          href={url}
          className="flex h-8 min-w-0 items-center gap-2 rounded-control px-2 text-ui-sm hover:bg-state-hover"
        >
          <IconHashtag aria-hidden size={16} />
          <bdi className="min-w-0 flex-1 truncate">{name.replace(/^#/, "")}</bdi>
          <IconArrowUpRight aria-hidden size={14} className="text-subtle" />
        </MessageLink>
      ))}
    </TabSection>
  )
}
