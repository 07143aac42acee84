/*
 * Keeps for each project which kind of icon was chosen, and turns whatever is stored into a kind
 * that can be shown, with the folder as fallback.
 */
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { useLocalSyncedStore } from "../../base/desktop-api/index.ts"

/** A folder, or a pattern made of the project's repositories. */
export const PROJECT_ICON_KINDS = ["folder", "avatar"] as const
export type ProjectIconKind = (typeof PROJECT_ICON_KINDS)[number]

/**
 * Compares with the known kinds, so a value of any type may come in, and no match gives undefined.
 */
export const parseProjectIconKind = (value: unknown): ProjectIconKind | undefined =>
  PROJECT_ICON_KINDS.find((kind) => kind === value)

export const resolveProjectIconKind = (stored: unknown): ProjectIconKind =>
  parseProjectIconKind(stored) ?? "folder"

export const projectIconPreferenceStore = defineLocalSyncedStore<
  ProjectIconKind | null,
  readonly [projectId: string]
>({
  key: "code-project-icon",
  scopeKey: (projectId) => projectId,
  defaultValue: null,
  // Null, the default, does not pass as a stored value: it means that nothing was chosen, and
  // `resolveProjectIconKind` makes it "folder".
  isValue: (stored): stored is ProjectIconKind => parseProjectIconKind(stored) !== undefined
})

export interface ProjectIconPreference {
  readonly kind: ProjectIconKind
  /** Any other value changes nothing. */
  readonly selectKind: (kind: string) => void
}

export function useProjectIcon({ id }: { readonly id: string }): ProjectIconPreference {
  const { value, setItem } = useLocalSyncedStore(projectIconPreferenceStore, id)
  return {
    kind: resolveProjectIconKind(value),
    selectKind(value) {
      const kind = parseProjectIconKind(value)
      // An unknown string ends here, before it reaches the store.
      if (kind) setItem(kind)
    }
  }
}
