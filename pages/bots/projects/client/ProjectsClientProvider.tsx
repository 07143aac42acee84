/*
 * Hands one projects client and one handler for failed writes to the components below, and joins
 * the client's events to the query cache. While it is mounted, each event goes to invalidateFor
 * with the query client around it. The hooks read both values from one context and throw outside
 * the provider.
 */
import { useQueryClient } from "@tanstack/react-query"
import { createContext, useContext, useEffect, useMemo, type ReactNode } from "react"
import type { ProjectsClient } from "./createBffProjectsClient.ts"
import { invalidateFor } from "./invalidateFor.ts"

/** Takes what there is to say about a change that didn't get through. */
export type OnWriteFailed = (message: string) => void

const ProjectsClientContext = createContext<{
  readonly client: ProjectsClient
  readonly onWriteFailed: OnWriteFailed
} | null>(null)

export interface ProjectsClientProviderProps {
  readonly client: ProjectsClient
  readonly onWriteFailed?: OnWriteFailed
  readonly children: ReactNode
}

const ignore = (): void => {}

/** Gives the client to what stands in it, and keeps that current. */
export function ProjectsClientProvider({
  client,
  onWriteFailed = ignore,
  children
}: ProjectsClientProviderProps) {
  const queryClient = useQueryClient()
  // The effect returns the function that unsubscribes. The feed polls only while it has listeners,
  // so this subscription also keeps its clock running, and a new client gets its own.
  useEffect(
    () => client.subscribe((event) => invalidateFor(queryClient, event)),
    [client, queryClient]
  )
  // Without the memo every render would make a new value and draw all readers of the context
  // again.
  const value = useMemo(() => ({ client, onWriteFailed }), [client, onWriteFailed])
  return <ProjectsClientContext value={value}>{children}</ProjectsClientContext>
}

export const useProjectsClient = (): ProjectsClient => useProjectsContext().client
export const useOnWriteFailed = (): OnWriteFailed => useProjectsContext().onWriteFailed

function useProjectsContext() {
  const value = useContext(ProjectsClientContext)
  if (!value) throw new Error("What shows projects needs a BotProjectsProvider around it")
  return value
}
