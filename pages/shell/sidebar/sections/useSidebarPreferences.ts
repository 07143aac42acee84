import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { useFeatureMetadata, useUpdateFeatureMetadata } from "./featureMetadata.ts"
import { normalizeWorkSidebarSectionOrder, type WorkSidebarSection } from "./sectionOrder.ts"

/** The name under which the service keeps them. */
const feature = "work_sidebar"

export interface SidebarPreferences {
  /** Nobody knows them yet. */
  readonly isPending: boolean
  readonly order: readonly WorkSidebarSection[]
  readonly isFolded: (section: string) => boolean
  readonly setOrder: (order: readonly WorkSidebarSection[]) => void
  readonly setFolded: (section: string, isFolded: boolean) => void
}

/** How the user has arranged the sidebar. */
export function useSidebarPreferences(): SidebarPreferences {
  const { data, isPending } = useFeatureMetadata(feature)
  const { section_order: order, folded } = data ?? {}
  const foldedSections = isRecord(folded) ? folded : {}
  const { mutate } = useUpdateFeatureMetadata({ scope: { id: feature } })
  return {
    isPending,
    order: normalizeWorkSidebarSectionOrder(Array.isArray(order) ? order : undefined),
    isFolded: (section) => foldedSections[section] === true,
    setOrder: (order) => mutate({ feature, data: { section_order: order } }),
    setFolded: (section, isFolded) =>
      mutate({ feature, data: { folded: { ...foldedSections, [section]: isFolded } } })
  }
}
