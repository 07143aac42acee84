/*
 * Passes the sidebar's projects down through context; with no provider above, a reader gets an
 * empty list.
 */
import { createContext, useContext } from "react"
import type { Project } from "#shared/service/code/projects.ts"

/** All that the sidebar shows. */
export const SessionProjectsContext = createContext<readonly Project[]>([])

export const useSessionProjects = (): readonly Project[] => useContext(SessionProjectsContext)
