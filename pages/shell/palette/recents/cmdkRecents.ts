import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore, useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useSivoKeybindingRuns } from "../../../base/keybindings/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

const MAX_RECENT_COMMANDS = 5

/** The ids of the commands that somebody ran from the palette, the latest first. */
export const cmdkRecentsStore = defineLocalSyncedStore<readonly string[], readonly [string]>({
  key: "command-palette-recents",
  scopeKey: (userId) => userId,
  defaultValue: [],
  isValue: (stored): stored is readonly string[] =>
    Array.isArray(stored) && stored.every((id) => typeof id === "string")
})

export const recordRecentId = (ids: readonly string[], id: string): readonly string[] =>
  [id, ...ids.filter((known) => known !== id)].slice(0, MAX_RECENT_COMMANDS)

/** Those that can run now. The others come back with the place where they can. */
export const resolveRecentCommands = <Command extends Pick<SivoKeybinding, "id">>(
  ids: readonly string[],
  commands: readonly Command[]
): readonly Command[] => ids.flatMap((id) => commands.find((command) => command.id === id) ?? [])

export function useCmdkRecents(): readonly string[] {
  const { user } = useAuthenticatedSession().session
  return useLocalSyncedStore(cmdkRecentsStore, user.id).value
}

/** Remembers what is run from the palette, while the component is there. */
export function useRecordPaletteRuns(enabled: boolean): void {
  const { user } = useAuthenticatedSession().session
  useSivoKeybindingRuns(({ command, source }) => {
    if (!enabled || source !== "palette") return
    getLocalSyncedStore(cmdkRecentsStore, user.id).setItem((ids) => recordRecentId(ids, command.id))
  })
}
