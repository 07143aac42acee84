/*
 * Shares a project's id, its data, the viewer and a way to name actors with everything on the
 * project's page. RoomHostProvider gathers these once, and the pieces below read them through
 * useRoomHost.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  resolveWithMine,
  useMyKivets,
  useProject,
  useProjectsClient,
  type ActorRef,
  type Project,
  type RoomActor
} from "../../../bots/projects/index.ts"

/** What the pieces of a project's page need to know of it. */
export interface RoomHost {
  readonly projectId: string
  /** Undefined until it is known. */
  readonly project: Project | undefined
  readonly viewerId: string
  readonly resolve: (ref: ActorRef) => RoomActor
}

/**
 * Null marks the lack of a provider, which useRoomHost turns into an error instead of letting a
 * piece go on without a project.
 */
const RoomHostContext = createContext<RoomHost | null>(null)

export function useRoomHost(): RoomHost {
  const host = useContext(RoomHostContext)
  if (!host) throw new Error("Pieces of a room stand in a RoomHostProvider")
  return host
}

interface RoomHostProviderProps {
  readonly projectId: string
  readonly children: ReactNode
}

export function RoomHostProvider({ projectId, children }: RoomHostProviderProps) {
  const t = useTranslations("Bots.room")
  const { id: viewerId } = useProjectsClient().viewer()
  const { project } = useProject(projectId)
  const { kivets } = useMyKivets()
  // Consumers render again when the host object changes, so it is rebuilt only when one of its
  // parts does.
  const host = useMemo((): RoomHost => {
    const copy = { leadName: t("lead.tag"), someone: t("someone") }
    return {
      projectId,
      project,
      viewerId,
      // Works before the project is there too, as it passes undefined on. It is a new function
      // once the project or the bots change, so callers should take it from the host and not keep
      // it.
      resolve: (ref) => resolveWithMine(ref, project, kivets, copy)
    }
  }, [projectId, project, viewerId, kivets, t])
  return <RoomHostContext value={host}>{children}</RoomHostContext>
}
