/*
 * React hooks that read projects and write back what the viewer has seen. A read asks the projects
 * client, is kept in the shared `queryClient` under a key of `projectsKeys`, and gives an empty
 * list or undefined as long as there is nothing. Events reach these copies by their keys:
 * `invalidateFor` has them read again, and `useLiveScreen` tells it which screens a tick concerns.
 * A hook with another query client or a key of its own making would miss that.
 */
import { useMutation, useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { listSomeNames, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { queryClient, showChangesAtOnce } from "../../../service/query/index.ts"
import { withPatience } from "../../procedures/index.ts"
import type { Person } from "../room/actors.ts"
import { liveScreens, type LiveScreen } from "./invalidateFor.ts"
import type { ProjectNotice } from "./Project.ts"
import { useOnWriteFailed, useProjectsClient } from "./ProjectsClientProvider.tsx"
import { projectsKeys } from "./projectsKeys.ts"

/** Something couldn't be read, and how that may change. */
export interface LoadError {
  readonly retry: () => void
  readonly isRetrying: boolean
}

/**
 * What is needed of a query's result. A failed refresh leaves the earlier `data` in place, so
 * `isError` alone doesn't say that there is nothing to show.
 */
interface ReadState {
  readonly data: unknown
  readonly isError: boolean
  readonly isFetching: boolean
  readonly refetch: () => unknown
}

/** Null as long as there is something to show, or it is still tried. */
export const loadErrorOf = ({ data, isError, isFetching, refetch }: ReadState): LoadError | null =>
  isError && data === undefined ? { retry: () => void refetch(), isRetrying: isFetching } : null

/** Keeps current what it shows, for as long as it is shown. Keep the same one. */
export function useLiveScreen(screen: LiveScreen): void {
  // Screens are told apart by identity. A new object on each render would take the screen out and
  // put it in again each time. Two components with objects of their own count apart, so one that
  // leaves doesn't end the other's updates.
  useEffect(() => {
    const screens = liveScreens.get(queryClient) ?? new Set()
    liveScreens.set(queryClient, screens.add(screen))
    return () => void screens.delete(screen)
  }, [screen])
}

/** The user's projects, in the service's order. */
export function useProjects() {
  const client = useProjectsClient()
  const query = useQuery(
    { queryKey: projectsKeys.projects(), queryFn: () => client.listProjects(), ...withPatience },
    queryClient
  )
  return { projects: query.data ?? [], isLoading: query.isPending, loadError: loadErrorOf(query) }
}

/**
 * One entry serves both `useProject` and `useProjectShortId`. The latter picks its part with
 * `select`, and sets `staleTime` after the spread so that its own value holds.
 */
const useProjectQuery = (projectId: string) => {
  const client = useProjectsClient()
  return {
    queryKey: projectsKeys.project(projectId),
    queryFn: () => client.getProject(projectId),
    ...withPatience
  }
}

export function useProject(projectId: string) {
  const query = useQuery(useProjectQuery(projectId), queryClient)
  return { project: query.data, isLoading: query.isPending, loadError: loadErrorOf(query) }
}

/** Names its folder among the documents. */
export const useProjectShortId = (projectId: string): string | null | undefined =>
  useQuery(
    { ...useProjectQuery(projectId), staleTime: Infinity, select: ({ shortId }) => shortId },
    queryClient
  ).data

export function useViewer(): Person | undefined {
  const client = useProjectsClient()
  return useQuery(
    { queryKey: projectsKeys.viewer(), queryFn: () => client.viewer(), staleTime: Infinity },
    queryClient
  ).data
}

/** What was found before stays until the next is there. */
export function useSearchPeople(query: string) {
  const client = useProjectsClient()
  const { data, isFetching } = useQuery(
    {
      queryKey: projectsKeys.people(query),
      queryFn: () => client.searchPeople(query),
      staleTime: 0,
      placeholderData: (previous: readonly Person[] | undefined) => previous
    },
    queryClient
  )
  // With the previous people as a placeholder the query no longer counts as pending. Going from
  // "id" to "idr", only `isFetching` tells that the list shown is still that of "id".
  return { people: data ?? [], isLoading: isFetching }
}

export function useMyKivets() {
  const client = useProjectsClient()
  const query = useQuery(
    { queryKey: projectsKeys.myKivets(), queryFn: () => client.listMyKivets(), ...withPatience },
    queryClient
  )
  // After a failed first read `isLoading` is false and the list is empty, just as for somebody
  // without any; `isLoaded` tells the two apart.
  return {
    kivets: query.data ?? [],
    isLoading: query.isPending,
    isLoaded: query.data !== undefined,
    loadError: loadErrorOf(query)
  }
}

/** The viewer takes part, and has yet to choose which of their bots do. */
export function useNeedsKivetPick(projectId: string): boolean {
  const viewer = useViewer()
  const { project } = useProject(projectId)
  const member = project?.members.find(({ person }) => person.id === viewer?.id)
  // Undefined isn't false: while something is still loading, or when the viewer is no member, no
  // choice is asked for.
  return member?.hasPickedKivets === false
}

/** What all projects ask. */
export function useAllProjectsInbox() {
  const client = useProjectsClient()
  const { isLoading } = useProjects()
  const query = useQuery(
    { queryKey: projectsKeys.inbox(null), queryFn: () => client.listInbox(null), ...withPatience },
    queryClient
  )
  return {
    items: query.data ?? [],
    isLoading: isLoading || query.isPending,
    loadError: loadErrorOf(query)
  }
}

export function useNotices() {
  const client = useProjectsClient()
  const query = useQuery(
    { queryKey: projectsKeys.notices(), queryFn: () => client.listNotices(), ...withPatience },
    queryClient
  )
  return { notices: query.data ?? [], isLoading: query.isPending, loadError: loadErrorOf(query) }
}

/** Takes the id of the last message that was read. */
export function useMarkRead(projectId: string): (messageId: string) => void {
  // Sends and no more: unlike `useMarkNoticeSeen`, this hook neither changes the kept copy ahead
  // of the answer nor tells of a refusal.
  const client = useProjectsClient()
  const { mutate } = useMutation(
    { mutationFn: (messageId: string) => client.markRead(projectId, messageId) },
    queryClient
  )
  return mutate
}

/** It counts as seen at once. */
export function useMarkNoticeSeen(): (noticeId: string) => void {
  const client = useProjectsClient()
  const onWriteFailed = useOnWriteFailed()
  const t = useTranslations("Bots.projects")
  const { mutate } = useMutation(
    {
      mutationFn: (noticeId: string) => client.markNoticeSeen(noticeId),
      ...showChangesAtOnce<readonly ProjectNotice[], string>({
        mutationKey: [...projectsKeys.notices(), "seen"],
        queryKey: projectsKeys.notices(),
        // Gives a new list with a new object for the notice that was seen, and leaves the kept
        // ones untouched. An id that isn't in the list changes nothing.
        apply: (notices, noticeId) =>
          notices.map((notice) =>
            notice.noticeId === noticeId ? { ...notice, seen: true } : notice
          ),
        onRefused: () => onWriteFailed(t("notice_failed"))
      })
    },
    queryClient
  )
  return mutate
}

/** Tells whom the service didn't add. */
export function useSayNotAdded(): (people: readonly Person[]) => void {
  const onWriteFailed = useOnWriteFailed()
  const t = useTranslations("Bots.projects")
  const locale = useLocale()
  return (people) => {
    if (people.length === 0) return
    const names = listSomeNames(
      people.map(({ name }) => name),
      locale,
      (count) => t("more_people", { count })
    )
    // `count` is the number of all who weren't added, however few of them `names` spells out.
    onWriteFailed(t("not_added", { count: people.length, names }))
  }
}

/** What one project asks. */
export function useProjectInbox(projectId: string) {
  const client = useProjectsClient()
  // `inbox(null)` and `inbox(projectId)` are separate entries, and neither key is the beginning of
  // the other. That is why an inbox event has to name both.
  const query = useQuery(
    {
      queryKey: projectsKeys.inbox(projectId),
      queryFn: () => client.listInbox(projectId),
      ...withPatience
    },
    queryClient
  )
  return { items: query.data ?? [], loadError: loadErrorOf(query) }
}
