/*
 * Renders the titles of the project's panel tabs and writes each title back into the panel state
 * once it is known. A tab component gets only its tab id, reads the instance id from the panel
 * state and parses it into a target. An inner component then loads the post, thread or file, so
 * its hooks run only with valid ids. All of them go through useTitle, which shows the stored title
 * until the loaded one is there.
 */
import { useEffect, type ReactNode } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import { KivetNameSkeleton } from "../../../bots/faces/index.ts"
import {
  projectTitleOf,
  useRoomFile,
  useRoomPost,
  useRoomThread
} from "../../../bots/projects/index.ts"
import { usePanelActions, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"
import { shortPostTitle } from "../room/postTitle.ts"
import { readPostedApp } from "./app/postedApp.ts"
import { parseAppInstanceId, parseFileInstanceId, threadMessageIdOf } from "./projectTargets.ts"

interface TabTitleProps {
  readonly tabId: string
}

const useInstanceId = (tabId: string): string =>
  usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.instanceId ?? "")

/** Lists of tabs that were open before say what the tab has said. Null: it keeps the title that it has. */
function useTitle(tabId: string, title: string | null): string {
  const { updateTab } = usePanelActions()
  const known = usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title ?? "")
  // Writing to the panel state is a side effect, so it waits until after the render. The
  // comparison with the stored title ends the cycle: the update changes known, the effect runs
  // again, finds both equal and does nothing.
  useEffect(() => {
    if (title !== null && title !== known) updateTab(tabId, { title })
  }, [tabId, title, known, updateTab])
  return title ?? known
}

export function ProjectTabTitle({ tabId }: TabTitleProps) {
  const { project, resolve } = useRoomHost()
  // Called before the early return because it is a hook. Without a project it gets null and leaves
  // the stored title alone.
  const title = useTitle(tabId, project ? projectTitleOf(project.emoji, project.name).name : null)
  if (!project) return <KivetNameSkeleton />
  return <WithIcon icon={<ActorFace actor={resolve({ kind: "lead" })} />}>{title}</WithIcon>
}

export function ThreadTabTitle({ tabId }: TabTitleProps) {
  const messageId = threadMessageIdOf({ instanceId: useInstanceId(tabId) })
  // The key makes a fresh component for each thread, so no state is carried over from another one.
  // An id that cannot be read renders nothing.
  return messageId && <KnownThreadTitle key={messageId} tabId={tabId} messageId={messageId} />
}

function KnownThreadTitle({ tabId, messageId }: TabTitleProps & { readonly messageId: string }) {
  const t = useTranslations("Bots.project_tabs")
  const { projectId, resolve } = useRoomHost()
  const { parent } = useRoomThread(projectId, messageId)
  const title = parent ? shortPostTitle(parent, (ref) => resolve(ref).name) : null
  // A new tab is stored with an empty title, which ?? would let through; || puts the general word
  // there until the post has loaded.
  return useTitle(tabId, title) || t("thread")
}

export function AppTabTitle({ tabId }: TabTitleProps) {
  const t = useTranslations("Bots.project_tabs")
  const target = parseAppInstanceId(useInstanceId(tabId))
  return target ? <KnownAppTitle tabId={tabId} {...target} /> : t("app")
}

function KnownAppTitle({
  tabId,
  messageId,
  callId
}: TabTitleProps & { readonly messageId: string; readonly callId: string }) {
  const t = useTranslations("Bots.project_tabs")
  const { projectId } = useRoomHost()
  const { post } = useRoomPost(projectId, messageId)
  // An entry may not be readable as an app, hence the optional access; the callId picks the right
  // one among several apps of the same post.
  const app = post?.apps.map(readPostedApp).find((known) => known?.callId === callId)
  return useTitle(tabId, app?.title ?? null) || t("app")
}

export function FileTabTitle({ tabId }: TabTitleProps) {
  const t = useTranslations("Bots.project_tabs")
  const target = parseFileInstanceId(useInstanceId(tabId))
  if (!target) return t("file")
  // A document's name follows from its path at once, while a posted file has to be loaded before
  // its name is known.
  return target.kind === "doc" ? (
    <FileName tabId={tabId} name={toFileNameParts(target.path).fileName} />
  ) : (
    <PostedFileName tabId={tabId} {...target} />
  )
}

function PostedFileName({
  tabId,
  messageId,
  uri
}: TabTitleProps & { readonly messageId: string; readonly uri: string }) {
  const { file } = useRoomFile(useRoomHost().projectId, messageId, uri)
  return <FileName tabId={tabId} name={file?.name ?? null} />
}

function FileName({ tabId, name }: TabTitleProps & { readonly name: string | null }) {
  const title = useTitle(tabId, name)
  // The icon is chosen by the shown title, not by name, so a stored file name already gives its
  // icon while the file is loading.
  return <WithIcon icon={<SivoDocumentIcon name={title} />}>{title}</WithIcon>
}

const WithIcon = ({
  icon,
  children
}: {
  readonly icon: ReactNode
  readonly children: ReactNode
}) => (
  <span className="inline-flex max-w-full min-w-0 items-center gap-1.5 align-middle">
    {icon}
    <bdi className="truncate">{children}</bdi>
  </span>
)
