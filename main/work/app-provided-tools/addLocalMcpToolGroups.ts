/*
 * Merges the tools that MCP servers on this machine offer into the app's own catalogue, and counts
 * those that find no place. The tools are sorted by server, stripped of names that are taken,
 * turned into groups, and then fitted into the room that the app's own groups leave. The result is
 * checked against the schema as a whole, so the caller gets either a merge that fits it or the own
 * catalogue unchanged.
 */
import { Schema } from "effect"
import {
  APP_PROVIDED_TOOL_LIMITS,
  AppProvidedToolsCatalogSchema,
  countTools,
  getAppProvidedToolTaskName,
  listTaskNames,
  toSafeToolIdentifier,
  type AppProvidedToolGroup,
  type AppProvidedToolsCatalog
} from "#shared/records/app-provided-tools/index.ts"
import type { LocalMcpTool } from "./LocalMcpHost.ts"
import { getLocalMcpGroupName, runsUnasked, toLocalMcpToolGroup } from "./toLocalMcpToolGroup.ts"
import { findShared, withoutSharedIdentifiers } from "./withoutSharedIdentifiers.ts"

export interface MergedCatalog {
  readonly catalog: AppProvidedToolsCatalog
  /** Tools of this machine that are not in it. */
  readonly leftOutCount: number
}

/** The catalogue with the tools of programs on this machine. The app's own names come first. */
export function addLocalMcpToolGroups(
  catalog: AppProvidedToolsCatalog,
  tools: readonly LocalMcpTool[]
): MergedCatalog {
  const ownGroups = new Set(catalog.groups.map(({ name }) => toSafeToolIdentifier(name)))
  // A task name joins group and tool, so two servers can meet in one: "a" with "b__c" and "a__b"
  // with "c" both give a__b__c. Neither tool is kept then, even if one of them runs unasked.
  const taken = new Set([...listTaskNames(catalog.groups), ...sharedTaskNames(tools)])
  const groups = [...Map.groupBy(tools, ({ server }) => server)]
    .filter(([server]) => !ownGroups.has(getLocalMcpGroupName(server)))
    .map(([server, offered]) =>
      toLocalMcpToolGroup(
        server,
        offered.filter((tool) => !taken.has(taskNameOf(tool)))
      )
    )
    .filter(({ name, tools }) => tools.length > 0 && isValidGroupName(name))
  // Servers "a b" and "a.b" both become a_b. One of the two groups stays only if it alone has a
  // tool that runs unasked; otherwise both go.
  const named = withoutSharedIdentifiers(
    groups,
    ({ name }) => name,
    ({ tools }) => tools.some(runsUnasked)
  )
  const added = takeWithinCatalogLimits(catalog.groups, named)
  const merged = { groups: [...catalog.groups, ...added] }
  return Schema.is(AppProvidedToolsCatalogSchema)(merged)
    ? { catalog: merged, leftOutCount: tools.length - countTools(added) }
    : { catalog, leftOutCount: tools.length }
}

const isValidGroupName = (name: string): boolean =>
  name.length <= APP_PROVIDED_TOOL_LIMITS.nameChars && /[a-z\d]/i.test(name)

const taskNameOf = ({ server, name }: LocalMcpTool): string =>
  getAppProvidedToolTaskName(getLocalMcpGroupName(server), name)

/** Those that tools of several servers have. Within a server its group sorts them out. */
function sharedTaskNames(tools: readonly LocalMcpTool[]): ReadonlySet<string> {
  // Keyed by the safe name, so servers "a b" and "a.b" count as one here and their clash is left
  // to the step that compares groups. The Set below keeps doubles within one server from looking
  // shared.
  const byServer = Map.groupBy(tools, ({ server }) => getLocalMcpGroupName(server))
  return findShared(
    [...byServer.values()].flatMap((offered) => Array.from(new Set(offered.map(taskNameOf))))
  )
}

/** A group that is too large leaves its place to those after it. */
function takeWithinCatalogLimits(
  own: readonly AppProvidedToolGroup[],
  groups: readonly AppProvidedToolGroup[]
): readonly AppProvidedToolGroup[] {
  let [groupCount, toolCount] = [own.length, countTools(own)]
  // The counts grow with each accepted group, so the order decides. With room for 10 more tools,
  // groups of 8, 5 and 2 give the first and the third.
  return groups.filter(({ tools }) => {
    const isFit =
      groupCount < APP_PROVIDED_TOOL_LIMITS.groups &&
      toolCount + tools.length <= APP_PROVIDED_TOOL_LIMITS.toolsInAll
    if (isFit) {
      groupCount += 1
      toolCount += tools.length
    }
    return isFit
  })
}
