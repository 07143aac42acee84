/*
 * Builds the entry that an agent reads for one open tab: the tab's own fields, a title cut to the
 * metadata text limit, and sanitized metadata when there is some. The metadata is either given by
 * the caller or found by going from the tab's kind to its host, and from there to what that host
 * told of the instance.
 */
import type { TabAnswer } from "#shared/desktop/modules/index.ts"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import {
  sanitizeMetadataRecord,
  TAB_METADATA_TEXT_LIMIT
} from "../agent-tools/sanitizeJsonStrings.ts"
import type { OskaModuleHostDefinition, TabMetadata } from "../OskaModuleHost.ts"
import type { PanelByKind } from "./panelKinds.ts"

export type WorkbenchTab = Extract<TabAnswer<"list">, { readonly status: "ok" }>["tabs"][number]

/** By host, what it tells of its tabs, by their instance. */
export type MetadataByHost = ReadonlyMap<OskaModuleHostDefinition, ReadonlyMap<string, TabMetadata>>

export interface TabEntryParts {
  readonly tab: WorkbenchTab
  readonly panelByKind: PanelByKind
  readonly metadataByHost: MetadataByHost
  readonly overrideMetadata?: TabMetadata
}

/** An open tab as the agent reads it. */
export function formatTabEntry({ tab, ...known }: TabEntryParts) {
  const { instanceId, kind, title, groupId, position, visible, focused } = tab
  const metadata = metadataOf(tab, known)
  return {
    instanceId,
    kind,
    title: clampUtf16(title, TAB_METADATA_TEXT_LIMIT),
    groupId,
    position,
    visible,
    focused,
    ...(metadata && { metadata: sanitizeMetadataRecord(metadata) })
  }
}

function metadataOf(
  { kind, instanceId }: WorkbenchTab,
  { panelByKind, metadataByHost, overrideMetadata }: Omit<TabEntryParts, "tab">
): TabMetadata | undefined {
  if (overrideMetadata) return overrideMetadata
  const host = panelByKind.get(kind)?.host
  // A host that is absent from the map leaves the metadata undefined, even for a browser tab;
  // loaded false needs a host that answered but left this instance out.
  const told = host && metadataByHost.get(host)
  // A browser that has told of nothing has loaded nothing.
  return told && (told.get(instanceId) ?? (kind === "browser" ? { loaded: false } : undefined))
}
