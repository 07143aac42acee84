import { useCallback } from "react"
import type { Project } from "#shared/service/project.ts"
import { usePersistentStore } from "../persistent-store/persistentStore.ts"

type Settings = Readonly<Record<string, unknown>>

/** What new chats of the project begin with, as far as something was chosen; and what changes a part of it. */
export function useProjectChatSettings({
  id
}: Pick<Project, "id">): [settings: Settings | undefined, change: (settings: Settings) => void] {
  const settings = usePersistentStore(
    ({ projectsConfiguration }) => projectsConfiguration[id]?.chat
  )
  const setProjectConfiguration = usePersistentStore((state) => state.setProjectConfiguration)
  const change = useCallback(
    (changed: Settings) => setProjectConfiguration(id, { chat: { ...settings, ...changed } }),
    [id, settings, setProjectConfiguration]
  )
  return [settings, change]
}
